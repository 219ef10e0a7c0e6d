/*
 * Guards the password page behind sign-in, loads the password's status and hands it to
 * PasswordForm with the session's mobile number. Security is a component of its own, so its
 * queries start only once the guard renders it.
 */
import { useQuery } from '@tanstack/react-query'
import { RequireSignIn } from '@/auth/session/guards'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { useSession } from '@/auth/session/sessionQuery'
import { goBack } from '@/core/history/router'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StepFrame } from '@/ui/steps/StepFrame'
import { PasswordForm } from './PasswordForm'
import { passwordStatusQuery } from './passwordStatus'

/** Where the student makes, changes or switches off the password that replaces the SMS code. */
export const SecurityPage = () => (
  <RequireSignIn>
    <Security />
  </RequireSignIn>
)

function Security() {
  const session = useSession().data
  const { data: status, isPending, isFetching, refetch } = useQuery(passwordStatusQuery)
  // The session is checked too, because its user is read just below.
  if (!session || isPending) return <PageSpinner />
  // Data from an earlier fetch stays when a refetch fails, so the form isn't replaced by the retry
  // page.
  if (status) return <PasswordForm status={status} mobile={session.user.mobile} />
  return (
    <StepFrame title="رمز ثابت" description="وضعیت رمز نرسید. اتصالت رو بررسی کن." onBack={goBack}>
      <Button
        variant="secondary"
        size="lg"
        icon={<Icon name="refresh" size={18} />}
        loading={isFetching}
        onClick={() => void refetch()}
      >
        دوباره امتحان کن
      </Button>
    </StepFrame>
  )
}
