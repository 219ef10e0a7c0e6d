import { type ReactNode, useState } from 'react'
import { type AvatarConfig, defaultAvatar } from '@/avatar/data/avatar'
import { placeWidget, roomWidgets, type WidgetId, type WidgetPlacement } from '@/avatar/data/roomWidgets'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { RoomWidgetArt } from '@/avatar/widgets/RoomWidgetArt'
import { Button } from '@/ui/controls/Button'

const views = ['night', 'dawn', 'forest', 'ocean', 'library'] as const
const furnished: Partial<AvatarConfig> = { window: true, mug: true, shelf: true, lamp: true, plant: 'monstera' }
const look = (changes: Partial<AvatarConfig>): AvatarConfig => ({ ...defaultAvatar, ...changes })
const place = (...ids: WidgetId[]) => ids.reduce<WidgetPlacement>(placeWidget, {})

const first = place('lights', 'poster', 'clock', 'owl', 'fireflies', 'fish', 'cat', 'hamster', 'lava')
const second = place('lights', 'torch', 'clock', 'owl', 'lantern', 'gramophone', 'dino', 'hamster', 'lava')

/** Every room widget on its card, at rest and in its reaction, and in the room and at the desk. */
export default function WidgetsPage() {
  const [reacting, setReacting] = useState(false)
  return (
    <div dir="ltr" className="flex flex-col gap-8 bg-bg p-4 text-ink">
      <Button onClick={() => setReacting(!reacting)}>{reacting ? 'Rest' : 'React'}</Button>
      <Row name="cards">
        {roomWidgets.map(({ id }, i) => (
          <RoomWidgetArt
            key={id}
            id={id}
            config={look({ window: i % 2 === 1 })}
            reacting={reacting}
            className="h-21 w-27 rounded-vm-lg"
          />
        ))}
      </Row>
      <Row name="large">
        {roomWidgets.map(({ id }, i) => (
          <RoomWidgetArt
            key={id}
            id={id}
            config={look({ window: true, background: views[i % 5] })}
            reacting={reacting}
            className="h-60 w-72 rounded-vm-lg"
          />
        ))}
      </Row>
      <Row name="rooms">
        {[first, second].flatMap(widgets =>
          [false, true].map(window => (
            <div key={`${window}${widgets.rug}`} className="w-89">
              <FramedAvatarScene framing="room" config={look({ ...furnished, window, widgets })} interactive />
            </div>
          )),
        )}
      </Row>
      <Row name="desks">
        {[first, second].map(widgets => (
          <div key={widgets.rug} className="w-89">
            <FramedAvatarScene config={look({ ...furnished, widgets, hair: 'bob' })} wide interactive />
          </div>
        ))}
      </Row>
    </div>
  )
}

function Row({ name, children }: { name: string; children: ReactNode }) {
  return (
    <section className="flex flex-wrap items-center gap-3" data-row={name}>
      <h2 className="w-full text-faint text-sm">{name}</h2>
      {children}
    </section>
  )
}
