import 'react'

// Lets a style set custom properties without a cast: style={{ '--spark': color }}.
declare module 'react' {
  interface CSSProperties {
    [name: `--${string}`]: string | number | undefined
  }
}
