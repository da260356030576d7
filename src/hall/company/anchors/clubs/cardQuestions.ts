import { D } from '../../../../core/config/D.ts';
import type { Club } from '../../../../core/wire/hall/clubs.ts';
import { hub } from '../../../../hub.ts';
import { showAndSetUp } from '../../../../ui/forms/showForm.ts';
import { priceText } from '../../priceText.ts';
import { dateText, expiryText } from './clubs.ts';

/** Asks whether to buy a club's card or, with `isMember`, more time for it. */
export function askToJoin(clubId: number, isMember = false): void {
  const club = D.fans[clubId];
  if (!club) return;

  const { anchor_name, entry_cost } = club;
  showAndSetUp('uiAnchorTips', (tips) => {
    tips.setTitle(isMember ? '续费粉丝灯牌' : '加入粉丝团');
    tips.setBtnText(isMember ? '续费' : '加入', '取消');
    tips.setCard(clubId, `${anchor_name}:加入粉丝团来支持我吧!`, `费用: ${priceText(entry_cost)}(30天)`);
    tips.setOkClickListener(() => {
      // Close this dialog first: the shop asks for any further confirmation, and another tap here could buy the card a
      // second time.
      tips.hide();
      void hub.fansClubHelper.buyFansCard(clubId);
    });
  });
}

/** Asks whether to equip the club's card, or to remove it. */
export function askToEquip({ id, begin_time, end_time }: Club, isEquipped: boolean, onConfirm: () => void): void {
  showAndSetUp('uiAnchorTips', (tips) => {
    tips.setTitle('粉丝灯牌');
    tips.setBtnText(isEquipped ? '卸下灯牌' : '佩戴灯牌', '取消');
    tips.setCard(id, `获取时间:${dateText(begin_time)}`, `有效期:${expiryText(end_time)}`);
    tips.setOkClickListener(onConfirm);
  });
}
