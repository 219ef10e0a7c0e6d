import type { QueryClient } from '@tanstack/react-query'

// This file stands alone because the pulse needs no more of the widget.

export const homeWidgetKey = ['home-widget'] as const

export const invalidateHomeWidget = (client: QueryClient) => client.invalidateQueries({ queryKey: homeWidgetKey })
