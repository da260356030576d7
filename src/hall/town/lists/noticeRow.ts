/*
 * Defines the row for one notice and fills it. The kind of the notice selects a text and, if there
 * is something to respond with, a button label and an action from a table. A tap on the button
 * passes that action and the ID of the player who caused the notice to the callback, so the row
 * itself knows nothing about visits. The player's name, picture and VIP mark are filled in by the
 * shared `showPerson`.
 */
import { formatDate } from '../../../core/tools/times.ts';
import type { Notice } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { showPerson } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { image, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { NoticeKind, TownAction } from '../rules/kinds.ts';

/** Text of a notice about another player's action, and the button to respond to it. */
interface NoticeText {
  words: string;
  response?: { label: string; action: TownAction };
}

const fightBack = { label: '反击', action: TownAction.ATTACK };
/**
 * A kind without an entry here gets `DEFAULT_TEXT`. Adding a kind needs no change in `showNotice`.
 */
const NOTICE_TEXTS: Record<number, NoticeText> = {
  [NoticeKind.ATTACKED]: { words: '攻击了你的小镇！', response: fightBack },
  [NoticeKind.DEFENDED]: { words: '攻击了你的小镇，攻击被防御！', response: fightBack },
  [NoticeKind.RAIDED]: { words: '突袭了你的小镇！', response: { label: '抢回来', action: TownAction.RAID } },
  [NoticeKind.VISITED]: { words: '探访了你的小镇！', response: { label: '回访', action: TownAction.VISIT } },
};
/**
 * Has no response, so its row is shown without a button.
 */
const DEFAULT_TEXT: NoticeText = { words: '来过你的小镇！' };

export const noticeRow = rowCard(
  { size: [600, 112] },
  {
    'headImg@Sprite': image(null, { at: [-248, 0], size: [72, 72] }),
    said: autoLayout(
      { at: [-200, 30], anchor: [0, 0.5], layout: {} },
      {
        'nameLabel@Label': nick(170, { fontSize: 22, weight: 700 }),
        'infoLabel@Label': text('', { fontSize: 22, weight: 700 }),
      },
    ),
    who: autoLayout(
      { at: [-200, 0], anchor: [0, 0.5], layout: { spacingX: 10, align: 'start' } },
      {
        'townLevelLabel@Label': text('', { fontSize: 20, color: INK.second }),
        'userLevelLabel@Label': text('', { fontSize: 20, color: INK.second }),
        'vipSpr@Sprite': image(null, { size: [57, 24] }),
      },
    ),
    'timeLabel@Label': text('', { at: [-200, -32], anchor: [0, 0.5], fontSize: 20, color: INK.faded }),
    'btnNode@': btn('', { at: [218, -18], size: [132, 56], color: 'jade' }),
  },
);

/**
 * A notice of the kind `RAIDED` from player 120011, for example, shows the button 抢回来, and a tap
 * calls `onRespond(TownAction.RAID, 120011)`.
 */
export function showNotice(node: Node, notice: Notice, onRespond: (action: TownAction, uid: number) => void): void {
  const parts = fieldsOf(node, noticeRow);
  const { words, response } = NOTICE_TEXTS[notice.op_type] ?? DEFAULT_TEXT;

  // Puts the notice's own field names into the shape that `showPerson` takes.
  const visitor = { name: notice.op_name, head: notice.op_head, vip_level: notice.op_vip_level };
  // Not awaited, so the texts below are set without waiting for the player's picture.
  void showPerson(visitor, { head: parts.headImg, name: parts.nameLabel, vip: parts.vipSpr });
  parts.townLevelLabel.text = `${notice.op_city_grade}号街区`;
  parts.userLevelLabel.text = `${notice.op_account_level}级`;

  parts.infoLabel.text = words;
  // `op_time` is in seconds and the formatter takes milliseconds.
  parts.timeLabel.text = formatDate('yyyy-MM-dd hh:mm', 1000 * notice.op_time);

  // Set for either case, so a node that showed a notice with a response before doesn't keep its
  // button for one without.
  parts.btnNode.active = !!response;
  if (!response) return;

  setText(parts.btnNode, response.label);
  UIEventListener.Get(parts.btnNode).Click(() => onRespond(response.action, notice.op_uid));
}
