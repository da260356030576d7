import { kOrnamentType } from '../../../core/constants/dress.ts';
import { setUserHeadframe } from '../../../core/state/dress.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { dressOf, type ItemRow } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { group, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { type Element, type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { card as cardSkin, listRow } from '../../../ui/kit/skins/panels.ts';
import { priceOf } from '../../../ui/shop/price.ts';
import { backgroundColorOf, goodsBackground } from '../../widgets/goodsBackground.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { UNLIMITED } from '../exchange/awards.ts';
import type { Entry } from '../exchange/entries.ts';
import { awardPrice } from '../exchange/prizeCell.ts';
import { largeIconOf } from './dressPrize.ts';
import { nightTextStyle } from './summonParts.ts';

const BACKGROUND_SIZE = [182, 96] as const;
const VIEW_SIZE = [348, 226] as const;

const cellNodes = (y: number) => ({
  'prizeName@Label': text('', { at: [0, y + 54], size: [184, 26], fit: 'shrink', fontSize: 20, weight: 700 }),
  'ground@Sprite': image(null, { at: [0, y - 10], size: BACKGROUND_SIZE }),
  'prizeIcon@Sprite': image(null, { at: [0, y - 10] }),
});

/** Cell for a prize that can be selected. */
export const browserCell = card({ size: [200, 150] }, cellNodes(0));

/** Cell for a selectable prize that also shows its price and how many the player can still get. */
export const pricedCell = card(
  { size: [200, 188] },
  {
    ...cellNodes(19),
    price: autoLayout(
      { at: [0, -74], size: [10, 26], layout: { spacingX: 4 } },
      {
        'currency@Sprite': image(null, { size: [26, 26] }),
        'money@Label': text('', { fontSize: 20, weight: 700, color: INK.second }),
      },
    ),
    'count@Label': text('', { ...nightTextStyle(20), at: [86, -26], anchor: [1, 0.5] }),
    'possess@': badge('已拥有', 'gold', { at: [50, 44], round: true, scale: 0.9 }),
  },
);

export function showCell(
  cell: Node,
  { name, icon, item, isChosen }: { name: string; icon?: string; item?: ItemRow; isChosen: boolean },
): void {
  const { prizeName, ground, prizeIcon } = fieldsOf(cell, browserCell);
  cell.component(Sprite)!.picture = isChosen ? listRow('chosen') : cardSkin();
  prizeName.text = name;
  prizeName.color = isChosen ? '#AA500F' : INK.main;
  ground.picture = goodsBackground(backgroundColorOf(item), BACKGROUND_SIZE);
  void showFittedPicture(prizeIcon, icon, [156, 84]);
}

/** Shows a prize with its price, and marks it if the player can't get it or already owns it. */
export function showEntry(cell: Node, { award, item, record }: Entry, { isChosen = false } = {}): void {
  const { currency, money, count, possess, prizeIcon } = fieldsOf(cell, pricedCell);
  // Only prizes that aren't skins need a picture of their own in `awardList`.
  const icon = item?.itemIcon || award.prize_icon;
  showCell(cell, { name: award.prize_name, icon, item, isChosen });

  const price = priceOf(awardPrice(award));
  void hub.util_ui.setStatic(currency, { url: price.icon }, null);
  money.text = price.words;

  const isAvailable = !!record.can_ex;
  prizeIcon.node.opacity = isAvailable ? 255 : 110;
  possess.active = record.possess === 1;

  // How many the player can still get. Prizes without a limit only show this once they are no longer available.
  const { personal_limit: limit = 0, personal_limit_type: limitType } = award;
  const isLimited = limitType !== UNLIMITED;
  const showsRemaining = limit > 0 && (isLimited || !isAvailable);
  const remaining = Math.max(0, limit - record.current_ex_count);
  count.text = showsRemaining ? `${remaining}/${limit}` : '';
}

/** The selected prize, with the largest available picture. */
const detailView = card(
  { at: [330, -35], size: [380, 486] },
  {
    'lb_dress_name@Label': heading('', { at: [0, 212], align: 'center', size: [348, 36], fit: 'shrink' }),
    'viewGround@Sprite': image(null, { at: [0, 72], size: VIEW_SIZE }),
    'sp_finalreward@Sprite': image(null, { at: [0, 72] }),
    'userinfo@': group(
      { at: [0, 72], scale: 1.5, hidden: true },
      { 'imghead@Sprite': image('art://face-01', { size: [78, 78] }), 'icon_Frame@Skeleton': skeleton(null) },
    ),
    'lb_dress_des@Label': text('', { at: [0, -82], size: [348, 56], fit: 'wrap', fontSize: 20, color: INK.second }),
  },
);

/** Shared parts of the 1100 x 640 windows that show a list of prizes with the selected one next to it. */
export const browserParts = (item: Element<any, any>) =>
  ({
    'leftTime@Label': text('', { at: [-506, 218], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'btn_rule@': roundBtn('art://glyph-help', { edge: { right: 83, top: 10 }, size: [54, 54] }),
    'prizes@ListView': list({ at: [-206, -56], size: [630, 478], item, column: 3, gap: 12 }),
    view: detailView,
    'btnBack@': closeBtn(),
  }) as const;

/** Shows the selected prize. A head frame is shown around the player's own portrait. */
export function showPrizeDetails(
  parts: FieldsOf<typeof detailView>,
  item: ItemRow | undefined,
  icon = item?.itemIcon,
): void {
  const { userinfo, imghead, icon_Frame, sp_finalreward, viewGround, lb_dress_name, lb_dress_des } = parts;
  lb_dress_name.text = item?.itemName ?? '';
  lb_dress_des.text = item?.itemDes ?? '';
  viewGround.picture = goodsBackground(backgroundColorOf(item), VIEW_SIZE);

  const dress = dressOf(item);
  const isFrame = dress?.dressType === kOrnamentType.HEAD_FRAME;
  userinfo.active = isFrame;
  if (isFrame) {
    void showPicture(sp_finalreward, undefined, { isOptional: true });
    void showHead(imghead, me().head);
    void setUserHeadframe(item!.effectParameter, icon_Frame);
    return;
  }

  const largePicture = dress ? largeIconOf(item!.effectParameter!) : icon;
  void showPicture(sp_finalreward, largePicture);
}

/** Shows the picture of a prize. If it has none, the player sees a message, unless the picture is optional. */
async function showPicture(sprite: Sprite, address: string | undefined, { isOptional = false } = {}): Promise<void> {
  const isCurrent = trackLatest(sprite.node);
  const isFound = await showFittedPicture(sprite, address, [296, 186]);
  const lacksPicture = !isFound && !isOptional;
  if (lacksPicture && isCurrent()) hub.UiToast.showToast('产品没配预览图', 1.5);
}
