import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, slowDown } from './measuring'
import { openSlowLine } from './slowLine'
import { timeStart } from './start'

const mobile = '09120000001'

/** A student with books and a plan opens the app on a slow line: first on a new phone, and then again. */
export async function measureStudentStart({ context, control, port }: Bench) {
  await beginQuietly(control, mobile)
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await slowDown(page)
  const line = await openSlowLine(port)
  try {
    // Cookies don't tell ports apart, so the student is signed in here too.
    return await timeStart(page, `http://app.localhost:${line.port}/`, 'student on a slow line')
  } finally {
    await page.close()
    line.close()
  }
}
