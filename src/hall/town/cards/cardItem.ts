/*
 * Builds the nodes of one card and fills them with data. `showFace` draws what the config row
 * says, and `showCard` adds the player's side, such as the back, the lock and the badges, as
 * decided by `cardLook`. `turnCard` animates the `rootNode` inside the cell, so the cell itself
 * keeps its place. The functions find the parts with `fieldsOf(cell, cardItem)`, so they need
 * cells built from this layout, and its keys must match the names they use.
 */
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { TownCard } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerSounds } from '../../../engine/sound/sounds.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';
import { group, image, rich, setText, text } from '../../../ui/kit/elements/basic.ts';
import { badge, flag } from '../../../ui/kit/elements/marks.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { turnOver } from '../../../ui/kit/motions.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { TownItemID } from '../rules/kinds.ts';
import { waitAtMost } from '../views/effects.ts';
import { showStars, stars } from '../views/stars.ts';
import { CARD_SIZE, cardFrame, cardShade, isGolden, namePlate } from './cardFrame.ts';
import { cardLook } from './cardLook.ts';

const TURN_SOUND = 'town_cards://turn';
// Runs when the module is loaded, so the name is known before `turnCard` plays it.
registerSounds({ [TURN_SOUND]: 'ui-card-flip' });

/** How long a card takes to turn over, in seconds. */
const TURN_TIME = 0.4;
/**
 * Fits inside the picture area of 174 by 180 that `cardFrame` paints, with a margin on each side.
 */
const PICTURE_SIZE = [146, 142] as const;
const NAME_COLORS = { golden: '#cc6614', plain: '#4578c4' };

/** A collectible card. Its back, `img_paibei`, covers the front, but not the strip with the card's name. */
export const cardItem = group(
  { size: [CARD_SIZE[0], CARD_SIZE[1] + 24] },
  {
    'rootNode@': group(
      { size: CARD_SIZE },
      {
        'front@': group(
          {},
          {
            'frame@Sprite': image(cardFrame(1), { size: CARD_SIZE }),
            'img@Sprite': image(null, { at: [0, 37] }),
          },
        ),
        'img_paibei@': image('art://card-back', { size: CARD_SIZE }),
        'foot@': group(
          { at: [0, -94] },
          {
            plate: image(namePlate()),
            'txt_name@Label': text('', { at: [0, 13], size: [160, 32], font: 'title', fontSize: 26, fit: 'shrink' }),
            'starlist@': stars({ at: [0, -16] }, 25),
          },
        ),
        'root_lock@': group(
          { hidden: true },
          {
            shade: image(cardShade()),
            lock: image('art://game-lock', { at: [0, 34], size: [120, 102] }),
            'txt_lock@RichText': rich('', { at: [0, 116], fontSize: 22, weight: 700, color: INK.cream }),
          },
        ),
        'laizi@': group(
          { at: [0, 34], hidden: true },
          {
            wild: image('art://item-wild-card', { at: [0, 8], size: [116, 116] }),
            word: badge('赖子兑换', 'red', { at: [0, -58], round: true, size: [124, 32] }),
          },
        ),
        'new@': flag('新', 'red', { at: [-84, 112], hidden: true }),
        'num@': badge('', 'red', { at: [64, 126], round: true, size: [58, 34], hidden: true }),
      },
    ),
  },
);

/** Shows a card's picture, name and stars, of which the first `litCount` are filled. */
export function showFace(cell: Node, { Id, star }: CardRow, litCount = star): void {
  // The frame and the number of stars follow `star` alone, while `litCount` only fills them: 5 and
  // 0 give the finest frame with five unfilled stars. An `Id` without a row in `itemList` leaves
  // the name empty.
  const { frame, img, txt_name, starlist } = fieldsOf(cell, cardItem);
  const item = D.itemList[Id];
  frame.picture = cardFrame(star);
  // The rest of the card doesn't wait for the picture.
  void showFittedPicture(img, item?.itemIcon, PICTURE_SIZE);
  txt_name.assign({ text: item?.itemName ?? '', color: isGolden(star) ? NAME_COLORS.golden : NAME_COLORS.plain });
  showStars(starlist, star, litCount);
}

/** Shows a card as it is in the player's collection. */
export function showCard(cell: Node, row: CardRow, card: TownCard | undefined): void {
  const grade = hub.townBaseManager.getLocalTownData(globalData.myUid).city_grade;
  const wildCards = countOf(TownItemID.TownItem_LaiziCard);
  // For example, grade 2 with a `condition` of 4 locks the card: no filled stars, no new flag and
  // no count, even if the player has copies. The back depends on ownership alone, so an owned card
  // shows its front under the lock's shade.
  const look = cardLook(row, card, { grade, wildCards });

  const litStars = look.isLit ? row.star : 0;
  showFace(cell, row, litStars);

  const parts = fieldsOf(cell, cardItem);
  const { img_paibei: back, root_lock: lock, laizi: wildCardOffer, new: newFlag, num: countBadge } = parts;

  // The back of a missing card is smaller than the card, so that the frame still shows how rare it is.
  back.active = !look.isOwned;
  // Shrinks the back from 200 by 280 to 180 by 252, which leaves a rim of 10 at the sides and 14
  // at the top and bottom.
  back.setScale(0.9);

  lock.active = look.isLocked;
  parts.txt_lock.text = `小镇<color=#feff86>${row.condition}</c>级解锁`;

  wildCardOffer.active = look.isForWild;
  newFlag.active = look.isNew;
  // `count` is a string and is empty for fewer than two copies or a locked card, which hides the
  // badge. Three copies give `+3`.
  countBadge.active = !!look.count;
  setText(countBadge, look.count);
}

/** Turns a card over. `showOtherSide` is called in the middle of the animation. */
export function turnCard(cell: Node, showOtherSide: () => void): Promise<void> {
  hub.AudioHelper.Self?.playClip(TURN_SOUND);
  // The limit keeps the caller from waiting forever if the animation never reports its end.
  return waitAtMost(1, turnOver(fieldsOf(cell, cardItem).rootNode, showOtherSide, TURN_TIME));
}
