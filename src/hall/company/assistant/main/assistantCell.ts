/*
 * Builds one card of the assistant list and fills it from an assistant's record. The name,
 * picture, quality and price come from the D.assistant row for the record's assistant_id, while
 * stars and status come from the record itself. Ownership decides what the two lower texts mean:
 * stars and activity if owned, otherwise a price and a locked notice.
 */
import { D } from '../../../../core/config/D.ts';
import { type AssistantData, AssistantState } from '../../../../core/wire/hall/assistants.ts';
import type { Node } from '../../../../engine/Node.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { badge } from '../../../../ui/kit/elements/marks.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { priceText } from '../../priceText.ts';
import { isFollower, isOwned } from '../rules/ownership.ts';
import { showQuality } from './parts.ts';

export const CELL = [210, 132] as const;

/**
 * The chosen card has the same size and place as the plain one, so selecting a cell only switches
 * that one node.
 */
export const cell = group(
  { size: CELL },
  {
    plain: rowCard({ size: CELL }, {}),
    'state_select@': rowCard({ size: CELL, state: 'chosen' }, {}),
    'head@Sprite': image(null, { at: [-54, 10], size: [84, 84] }),
    'quality@': badge('', 'jade', { at: [-74, 46], size: [60, 30], scale: 0.8 }),
    'name@Label': text('', { at: [46, 34], size: [110, 34], fit: 'shrink', font: 'title', fontSize: 26 }),
    'star@Label': text('', { at: [46, 2], fontSize: 22, weight: 700, color: '#B86412' }),
    'state@Label': text('', { at: [46, -32], fontSize: 20, color: INK.second }),
    'state_follow@': badge('跟随中', 'red', { at: [-54, -42], round: true }),
  },
);

export function showCell(node: Node, record: AssistantData, isChosen: boolean): void {
  const parts = fieldsOf(node, cell);
  const row = D.assistant[record.assistant_id];
  const owned = isOwned(record);

  parts.state_select.active = isChosen;
  parts.name.text = row?.name ?? '';
  void showFittedPicture(parts.head, row?.headShow, [84, 84]);
  parts.head.grey = !owned;
  if (row) showQuality(parts.quality, row.quality);

  if (owned) {
    parts.star.text = `${record.star_lv}星`;
    parts.state.text = STATE_NAMES[record.assistant_status1]!;
    parts.state_follow.active = isFollower(record);
  } else {
    // The star label doubles as the price label, with shop id 0 if there is no row.
    parts.star.text = priceText(row?.shopID ?? 0);
    parts.state.text = '未解锁';
    parts.state_follow.active = false;
  }
}

/**
 * Sits below showCell safely, because it is read only when a cell is filled, after the module has
 * run. A new status needs an entry here.
 */
const STATE_NAMES: Record<number, string> = {
  [AssistantState.IDLE]: '休息中',
  [AssistantState.MATCHING]: '派遣中',
  [AssistantState.PLAYING]: '派遣中',
  [AssistantState.BACK]: '有战报',
};
