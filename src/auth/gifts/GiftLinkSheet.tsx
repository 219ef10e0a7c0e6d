/*
 * Shows a drawer that explains why an opened gift link changes nothing for an existing account.
 * useGiftLink supplies the gift and the open state, and the drawer's own closing and the button at
 * the bottom both go through the same setOpen. The gift's kind chooses the wording.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { GiftCodeCard } from './GiftCodeCard'
import { useGiftLink } from './useGiftLink'

/** Tells a student who has an account that the gift of the link just opened is for new ones. */
export function GiftLinkSheet({ active }: { active: boolean }) {
  const { gift, open, setOpen } = useGiftLink(active)
  // Without a gift this is false, so the drawer's title falls back to the campaign wording.
  const invite = gift?.kind === 'invite'
  // The drawer is rendered even without a gift, and only its content waits for one. The card gets
  // no onRemove here, so the gift can be read but not removed from this sheet.
  return (
    <StudyDrawer
      open={open}
      onOpenChange={setOpen}
      title={invite ? 'کد دعوت' : 'هدیهٔ ثبت‌نام'}
      maxHeight="80%"
      layer={96}
    >
      {gift && (
        <ScrollColumn className="items-stretch gap-4 px-5 pt-2">
          <span className="flex size-14 items-center justify-center self-center rounded-full bg-gold-quiet text-gold-text">
            <Icon name="gift" size={26} />
          </span>
          <div className="flex flex-col gap-1.5 text-center">
            <p className="text-[18px] font-black">این هدیه برای حساب تازه‌ست</p>
            <p className="text-[14px] leading-7 text-mut">
              {invite ? 'کد دعوت' : 'هدیهٔ این کمپین'}
              {
                ' فقط وقتی اعمال می‌شه که با یه شمارهٔ تازه تو ولمور ثبت‌نام بشه. تو با این شماره از قبل حساب داری، برای همین به حسابت اضافه نمی‌شه.'
              }
            </p>
          </div>
          <GiftCodeCard gift={gift} />
          <p className="text-center text-[12.5px] leading-6 text-faint">
            اگه با شماره‌ای ثبت‌نام کنی که هنوز تو ولمور حساب نداره، این هدیه برای اون حساب اعمال می‌شه.
          </p>
          <Button size="lg" block onClick={() => setOpen(false)}>
            فهمیدم
          </Button>
        </ScrollColumn>
      )}
    </StudyDrawer>
  )
}
