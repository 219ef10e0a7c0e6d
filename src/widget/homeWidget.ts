import { Capacitor, registerPlugin } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import type { WidgetPlan } from './plan/widgetPlan'

/** The streak, with which the widget goes on counting while the app is closed. Dates are Tehran's, as 2026-03-21. */
export interface WidgetStudy {
  last: string | null
  prev: string | null
  run: number
  /** Freezes left in the month of the last study day. */
  left: number
  monthEnds: string[]
}

export interface WidgetStatus {
  /** A widget of the app is on the phone's home screen. */
  installed: boolean
  /** The launcher lets an app ask for its widget to be added. */
  canPin: boolean
}

interface HomeWidgetPlugin {
  setPlan(plan: WidgetPlan): Promise<void>
  getPlanKey(): Promise<{ key: string | null }>
  setStudy(study: WidgetStudy): Promise<void>
  /** Returns the plan entry that was tapped to open the app, and forgets it. */
  consumeTap(): Promise<{ id: string | null }>
  clear(): Promise<void>
  status(): Promise<WidgetStatus>
  requestPin(): Promise<{ requested: boolean }>
  capabilities(): Promise<{ live: boolean }>
}

const HomeWidget = registerPlugin<HomeWidgetPlugin>('HomeWidget')

export const isHomeWidgetAvailable = () => isNativeAndroid() && Capacitor.isPluginAvailable('HomeWidget')

/** Returns the fallback where there is no widget, and when the plugin fails. */
async function ask<Reply>(call: () => Promise<Reply>, fallback: Reply): Promise<Reply> {
  if (!isHomeWidgetAvailable()) return fallback
  try {
    return await call()
  } catch {
    return fallback
  }
}

/**
 * Set by a wipe, after which the page reloads. Until then a plan that is still being drawn would bring the former
 * student back to the phone's home screen.
 */
let isCleared = false

/** Makes the widget forget the student. */
export async function clearHomeWidget() {
  isCleared = true
  await ask(() => HomeWidget.clear(), undefined)
}

export const setWidgetPlan = (plan: WidgetPlan) =>
  ask(async () => (isCleared ? undefined : HomeWidget.setPlan(plan)), undefined)

export const setWidgetStudy = (study: WidgetStudy) =>
  ask(async () => (isCleared ? undefined : HomeWidget.setStudy(study)), undefined)

export const getWidgetPlanKey = () => ask(async () => (await HomeWidget.getPlanKey()).key ?? null, null)

export const consumeWidgetTap = () => ask(async () => (await HomeWidget.consumeTap()).id ?? null, null)

export const readWidgetStatus = () => ask<WidgetStatus | null>(() => HomeWidget.status(), null)

export const requestWidgetPin = () => ask(async () => (await HomeWidget.requestPin()).requested, false)

let liveSupport: Promise<boolean> | undefined

/** Resolves to true if the widget can show the running timer and cheers. The shell is asked once. */
export const isWidgetLive = () => (liveSupport ??= ask(async () => (await HomeWidget.capabilities()).live, false))
