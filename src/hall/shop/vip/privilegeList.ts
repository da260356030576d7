import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { PRIVILEGES, PrivilegeMark } from '../../../services/player/vipLevels.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { flag } from '../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const privilegeRow = rowCard(
  { size: [470, 48] },
  {
    'caption@Label': text('', { at: [-168, 0], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
    'gain@Label': text('', { at: [218, 0], anchor: [1, 0.5], fontSize: 22, weight: 700, color: INK.warning }),
    'flag_new@': flag('新增', 'jade', { at: [-204, -1], scale: 0.86 }),
    'flag_up@': flag('提升', 'red', { at: [-204, -1], scale: 0.86 }),
  },
);

export const privilegeList = card(
  { size: [506, 424] },
  {
    // Doesn't use the title font, because its 5 looks like a Chinese character.
    'privLabel@Label': text('', { at: [0, 180], fontSize: 26, weight: 900, color: '#7C0F18' }),
    'privileges@': autoLayout(
      { at: [0, 152], anchor: [0.5, 1], size: [470, 0], layout: { kind: 'column', spacingY: 8, align: 'start' } },
      {},
    ),
  },
);

/** Lists what a VIP level brings. With `hasMarks`, new and improved entries are marked. */
export function showPrivileges(node: Node, level: number, { hasMarks }: { hasMarks: boolean }): void {
  const { privLabel, privileges } = fieldsOf(node, privilegeList);
  privLabel.text = `贵族${vipNumber(level)}级专属权益`;

  // The first text is unused. The others are in the order of `PRIVILEGES`, which contains their captions.
  const { vipPowerInfo = [], PowerMark: marks = [] } = D.vipGrow[level] ?? {};
  const [, ...gains] = vipPowerInfo;
  repeat(privileges, privilegeRow, gains, (row, gain, index) => {
    const { caption, gain: gainLabel, flag_new, flag_up } = fieldsOf(row, privilegeRow);
    const { caption: captionText, markIndex = -1 } = PRIVILEGES[index] ?? { caption: '' };

    caption.text = captionText;
    caption.node.x = hasMarks ? -168 : -214;
    gainLabel.text = gain || '-';

    // Privileges without a `markIndex` never get a mark.
    const mark = hasMarks ? marks[markIndex] : 0;
    flag_new.active = mark === PrivilegeMark.NEW;
    flag_up.active = mark === PrivilegeMark.IMPROVED;
  });
}
