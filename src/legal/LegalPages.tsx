import { LegalPage } from './LegalPage'

export const PrivacyPage = () => <LegalPage doc="privacy" />
export const TermsPage = () => <LegalPage doc="terms" />
