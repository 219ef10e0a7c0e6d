// These pages are seldom opened. Their imports stand apart from routes.tsx, because the build writes beside each the names
// of all files that it needs, and the first screen's script has no room for them.

export const loadPrivacyPage = () => import('@/legal/LegalPages').then(file => file.PrivacyPage)
export const loadTermsPage = () => import('@/legal/LegalPages').then(file => file.TermsPage)
export const loadEducationPage = () => import('@/profile/education/EducationPage').then(file => file.EducationPage)
export const loadSecurityPage = () => import('@/profile/security/SecurityPage').then(file => file.SecurityPage)
export const loadGiftPage = () => import('@/economy/occasions/guest/GiftPage').then(file => file.GiftPage)
export const loadHandoutConnectPage = () =>
  import('@/library/connect/HandoutConnectPage').then(file => file.HandoutConnectPage)
