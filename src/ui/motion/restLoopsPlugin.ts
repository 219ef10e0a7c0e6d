import type { Container, Plugin, Rule } from 'postcss'

/** Around a screen or a picture that is hidden or covered, and around pages that are being swiped. */
const unseen =
  ':where([data-paused], [data-parked], [data-hidden]:not([data-hidden="false"]), [data-page-covered], [data-swiping])'

/** On the root element while decoration rests on a weak device: see runAmbientRest. */
const resting = ':where([data-rest-held])'
/** Animations with these names carry information, such as progress, so they never rest. */
const informing =
  /spin|shimmer|indeterminate|busy|pulse|ping|caret|countdown|ringing|runstep|chase|load|progress|think/i

/**
 * Pauses the endless animations that nobody sees. Each rule that starts one is followed by rules that pause it inside of
 * marked elements, so it doesn't matter when or how the animated element was drawn.
 *
 * One rule for everything inside of them would make the browser restyle whole screens with each tap on a tab. These rules
 * name only what moves. They are as specific as the rule they follow, so a finite animation that takes the place of an
 * endless one isn't paused, and reaches its end.
 */
export const restLoopsPlugin: Plugin = {
  postcssPlugin: 'rest-loops',
  Once(root, { list, rule: createRule }) {
    root.walkDecls('animation', ({ value, parent }) => {
      if (!isEndless(value)) return
      let holder = parent as Container | undefined
      while (holder?.type === 'atrule') holder = holder.parent as Container | undefined
      if (holder?.type !== 'rule') return
      const rule = holder as Rule
      const isNested = rule.parent?.type === 'rule'

      const pauseInside = (mark: string, paused: string) =>
        createRule({
          source: rule.source,
          selectors: rule.selectors.map(own => `${mark} ${isNested && !own.includes('&') ? `& ${own}` : own}`),
        }).append({
          source: rule.source,
          prop: 'animation-play-state',
          value: list
            .comma(value)
            .map(animation => (isEndless(animation) ? paused : 'running'))
            .join(', '),
        })
      rule.after(pauseInside(unseen, 'paused'))
      if (!informing.test(value)) rule.after(pauseInside(resting, 'var(--resting, paused)'))
    })
  },
}

const isEndless = (animation: string) => /\binfinite\b/.test(animation)
