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

/** Text for an action of another player, and the button to respond to it. */
interface NoticeText {
  words: string;
  answer?: readonly [label: string, action: TownAction];
}

const fightBack = ['反击', TownAction.ATTACK] as const;
const NOTICE_TEXTS: Record<number, NoticeText> = {
  [NoticeKind.ATTACKED]: { words: '攻击了你的小镇！', answer: fightBack },
  [NoticeKind.DEFENDED]: { words: '攻击了你的小镇，攻击被防御！', answer: fightBack },
  [NoticeKind.RAIDED]: { words: '突袭了你的小镇！', answer: ['抢回来', TownAction.RAID] },
  [NoticeKind.VISITED]: { words: '探访了你的小镇！', answer: ['回访', TownAction.VISIT] },
};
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

export function showNotice(node: Node, notice: Notice, onRespond: (action: TownAction, uid: number) => void): void {
  const { headImg, nameLabel, infoLabel, townLevelLabel, userLevelLabel, vipSpr, timeLabel, btnNode } = fieldsOf(
    node,
    noticeRow,
  );
  const { words, answer } = NOTICE_TEXTS[notice.op_type] ?? DEFAULT_TEXT;
  void showPerson(
    { name: notice.op_name, head: notice.op_head, vip_level: notice.op_vip_level },
    { head: headImg, name: nameLabel, vip: vipSpr },
  );
  infoLabel.text = words;
  townLevelLabel.text = `${notice.op_city_grade}号街区`;
  userLevelLabel.text = `${notice.op_account_level}级`;
  timeLabel.text = formatDate('yyyy-MM-dd hh:mm', 1000 * notice.op_time);
  btnNode.active = !!answer;
  if (!answer) return;
  const [label, action] = answer;
  setText(btnNode, label);
  UIEventListener.Get(btnNode).Click(() => onRespond(action, notice.op_uid));
}
