/*
 * Shows a small card beside a player's panel, with their name, their record and, for anybody but
 * the player themselves, items to throw at them. `reload` fills in what is known at once and
 * starts the requests for the rest. Their replies can arrive after the card has moved on to
 * somebody else, so each is compared with `uid` before it is shown. A click on an item sends the
 * throw, and the card closes if the server accepts it.
 */
import { D, rowsOf } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { View } from '../protocol/seats.ts';
import { THINGS } from './things.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameuserinfoSimple: uigameuserinfoSimple;
  }
}

interface Thrown {
  goods_id: number;
  real_price: number;
}

/** Beside the panel of each place. */
const PLACES = [
  [-250, -10],
  [310, 40],
  [-60, 150],
  [-310, 40],
] as const;
const TOO_POOR = 1017001;

/**
 * Builds one item of the grid. A price of 3 reads "3钻" and a price of 0 "免费"; the count only
 * appears from 2 upwards.
 */
const thing = (name: string, price: number, count: number) =>
  group(
    { size: [82, 92] },
    {
      icon: image(`art://throw-${name}`, { at: [0, 12], size: [62, 62] }),
      price: text(price > 0 ? `${price}钻` : '免费', { at: [0, -34], fontSize: 20, color: INK.cream }),
      count: text(count > 1 ? `x${count}` : '', { at: [30, -4], fontSize: 20, weight: 900, color: INK.sum }),
    },
  );

const layout = screen({
  'root@': group({ size: [2600, 1500] }, {}),
  'card@': night(
    { size: [390, 330], radius: 18 },
    {
      'lb_name@Label': text('', { at: [0, 136], fontSize: 26, weight: 700, color: INK.cream }),
      'lb_record@Label': text('', { at: [0, 104], fontSize: 20, color: INK.sum }),
      'face_list@': live(
        { at: [0, -22], size: [368, 210], layout: { kind: 'grid', spacingX: 8, spacingY: 8, fit: false } },
        {},
      ),
    },
  ),
});

/** Who somebody at the table is, and what can be thrown at him. */
@window('ui_game_base://uigameuserinfoSimple', layout)
export class uigameuserinfoSimple extends formOf(layout) {
  /**
   * The player whom the card currently shows. Replies for any other uid are dropped.
   */
  private uid = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.root).Click(() => this.hide());
  }

  override reload({ uid, idx }: { uid: number; idx: View }): void {
    this.uid = uid;
    // Falls back to the first place if the view has none.
    const [x, y] = PLACES[idx] ?? PLACES[0];
    this.card.setPosition(x, y);
    this.lb_name.text = hub.userManager.getLocalUserData(uid).name ?? '';
    this.lb_record.text = '';
    // Removes the previous player's items right away. On the player's own card, the list then
    // stays empty.
    this.face_list.removeChildren();
    void this.showRecord(uid);
    if (uid !== globalData.myUid) void this.showThings(uid);
  }

  private async showRecord(uid: number): Promise<void> {
    const rules = rowsOf(D.gameRule).filter(({ gameid }) => gameid === globalData.gameID);
    const reply = await hub.userService.getGameHistorical(
      uid,
      rules.map(({ ruleid }) => ruleid),
    );
    if (uid !== this.uid || !this.isValid) return;
    // Only the first record counts, and without one the card shows zeros. The rate is in
    // hundredths of a percent: 2712 becomes "27%".
    const { total_count = 0, win_rate = 0 } = reply?.data?.[0] ?? {};
    this.lb_record.text = `对局 ${total_count}   胜率 ${(win_rate / 100).toFixed(0)}%`;
  }

  private async showThings(uid: number): Promise<void> {
    const reply = (await hub.userService.getUserExpression()) as { data?: Thrown[] } | null;
    if (uid !== this.uid || !this.isValid) return;
    // Clears the list again, because two requests for the same uid can both pass the check above
    // and would otherwise add the items twice.
    this.face_list.removeChildren();
    for (const { goods_id, real_price } of reply?.data ?? []) {
      const name = THINGS[goods_id];
      if (!name) continue;
      const count = D.shopGoods[goods_id]?.goods_nums ?? 1;
      const node = make(thing(name, real_price, count), name, this.face_list);
      node.addComponent(Button);
      UIEventListener.Get(node, true).Click(() => void this.throwAt(uid, goods_id));
    }
  }

  private async throwAt(target_user_id: number, goods_id: number): Promise<void> {
    const { bfID, goldSiteID, deskID: key } = globalData;
    // A positive `bfID` decides which request is sent and whether it names `bf_id` or the room.
    // Both use the desk's id as key.
    const reply =
      bfID > 0
        ? await request(116059, { bf_id: bfID, goods_id, target_user_id }, { key })
        : await request(113005, { room_id: goldSiteID, goods_id, target_user_id }, { key });
    if (reply?.ret === 1) this.hide();
    else if (reply?.err_id === TOO_POOR) hub.UiToast.showToast('货币不足');
    else showErrorCode(reply?.err_id);
  }
}
