/*
 * Draws the end of a hand from a `details_user` record, with one row for each seat. `reload`
 * repeats the seat layout, `showSeat` fills in the person, the banker's badge and the texts, and
 * `showSeatTiles` adds the tiles and scales them to the row. The colors and backgrounds set the
 * player's own row apart from the others.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showPerson } from '../../../services/player/showPlayer.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { showTiles } from '../../school/rules/tileRow.ts';
import type { details_user, SeatDetails } from '../records/details_user.ts';
import { handRow, meldRow, wonRow } from './handOrder.ts';

const SIZE = [1080, 134] as const;
const GAP = 14;
/**
 * These groups start empty and get their tiles from `showTiles`. The anchor at the left edge makes
 * them grow to the right.
 */
const tileLayout = (y: number) => autoLayout({ at: [-388, y], anchor: [0, 0.5], layout: { spacingX: 0 } }, {});
const textStyle = { anchor: [0, 0.5], align: 'left', fontSize: 22, weight: 700, fit: 'shrink' } as const;

const seatLayout = group(
  { size: SIZE },
  {
    'bg_2@': rowCard({ size: SIZE }, {}),
    'bg_1@': rowCard({ size: SIZE, state: 'chosen' }, {}),
    'imgHead@Sprite': image('art://face-01', { at: [-470, 16], size: [76, 76] }),
    'flgzhuang_site@': badge('庄', 'red', { at: [-430, 46], round: true }),
    'playerName@Label': nick(128, { at: [-470, -44], fontSize: 20 }),
    'huname@Label': text('', { ...textStyle, at: [-388, 44], size: [250, 30] }),
    'extra@Label': text('', { ...textStyle, at: [-128, 44], size: [190, 30] }),
    'hu_des@Label': text('', { ...textStyle, at: [74, 44], size: [450, 30] }),
    'rows@': autoLayout(
      { at: [-388, -18], anchor: [0, 0.5], layout: { spacingX: GAP } },
      { 'cpgArr@': tileLayout(0), 'handArr@': tileLayout(0), 'kaigangpai@': tileLayout(0) },
    ),
  },
);

/**
 * Four seats need 4 * 134 + 3 * 8 = 560 of the window's height of 680. Higher rows or a fifth seat
 * would hardly leave room for the title.
 */
const layout = dialog(
  { size: [1140, 680], title: '战绩详情' },
  {
    'playerArr@': autoLayout({ at: [0, -30], layout: { kind: 'column', spacingY: 8 } }, {}),
    'btn_back@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uihallresult: uihallresult;
  }
}

const OWN_COLOR = '#E16817';
const OTHERS_COLOR = '#4F5FC8';
const TILE_WIDTH = 36;
/**
 * The tiles start at -388, so they end at 520 at most, 20 before the row's right edge at 540.
 */
const MAX_WIDTH = 908;
const MAX_SCALE = 1.3;

/** Shows how a hand in a coin room ended for each player. */
@window('hall_profile://uihallresult', layout)
export class uihallresult extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload({ playerData, zhuangSite }: details_user, gameId = 0): void {
    repeat(this.playerArr, seatLayout, playerData, (node, seat) => showSeat(node, seat, zhuangSite, gameId));
  }
}

function showSeat(node: Node, seat: SeatDetails, banker: number, gameId: number): void {
  const parts = fieldsOf(node, seatLayout);

  // Fetched again, because the player may have changed their name.
  const person = hub.userManager.getUserBaseInfo({ target_user_id: seat.uid }, 0);
  // Not awaited, so the texts and tiles appear without waiting for the portrait and name.
  void showPerson(person, { head: parts.imgHead, name: parts.playerName });
  parts.flgzhuang_site.active = seat.site === banker;

  // The player's own row has another background and color.
  const isOwn = seat.uid === globalData.myUid;
  parts.bg_1.active = isOwn;
  parts.bg_2.active = !isOwn;
  const color = isOwn ? OWN_COLOR : OTHERS_COLOR;

  // The texts are identified by their position. Missing ones become empty, so a list with one text
  // fills only `huname`; texts after the third are not shown.
  const [handName = '', winDescription = '', score = ''] = seat.desArr;
  parts.huname.assign({ text: handName, color });
  parts.hu_des.assign({ text: winDescription, color });
  parts.extra.assign({ text: score, color });

  showSeatTiles(parts, seat, gameId);
}

/** Shows the melds, the hand and the winning tiles in one row, which is scaled so that it fits. */
function showSeatTiles(parts: FieldsOf<typeof seatLayout>, seat: SeatDetails, gameId: number): void {
  // Without a configuration for the game, this is false. Only the melds and the winning tiles
  // depend on it, not the hand.
  const isDragonSkin = !!globalData.getMjconfig(gameId)?.isDragonSkin;
  const melds = meldRow(seat, isDragonSkin);
  const hand = handRow(seat);
  const winningTiles = wonRow(seat, isDragonSkin);
  showTiles(parts.cpgArr, TILE_WIDTH, melds, gameId);
  showTiles(parts.handArr, TILE_WIDTH, hand, gameId);
  showTiles(parts.kaigangpai, TILE_WIDTH, winningTiles, gameId);

  const tileCount = melds.length + hand.length + winningTiles.length;
  // Width before scaling. Both gaps are counted even if a group is empty, which also keeps the
  // width above zero when there are no tiles at all.
  const width = tileCount * TILE_WIDTH + 2 * GAP;
  // With 14 tiles the width is 532, and 908 / 532 = 1.71 is limited to 1.3. With 22 tiles it is
  // 820, so the scale is 1.11 and the row is filled exactly. From 25 tiles on, the tiles shrink
  // below their normal size.
  parts.rows.setScale(Math.min(MAX_SCALE, MAX_WIDTH / width));
}
