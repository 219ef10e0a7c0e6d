import { createContext, useContext } from 'react'
import { defaultAvatar } from './avatar'

/** The student's own look; the root of the app provides the saved one. */
export const AvatarContext = createContext(defaultAvatar)

export const useCurrentAvatar = () => useContext(AvatarContext)
