/*
 * Builds one row of the level list and fills it with a level's data. The exported card declares
 * its parts by name, and showSetting finds those parts on a cell, writes the number and the tiles
 * into them, and connects the three buttons to callbacks from the caller. No level is kept here,
 * so a changed record only becomes visible when showSetting is called again with it.
 */
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout, row } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { type endgameData, markedTiles } from './levels/endgameData.ts';
import { pai2d, showPai2d } from './pai2d.ts';

const WIDTH = 1072;
const pai_item = pai2d(41);

const buttonStyle = { size: [88, 50], fontSize: 24 } as const;

/**
 * Row for one level in a streamer's settings, with the level's number, its hand, and buttons to clear, delete or edit
 * it.
 */
export const endgameSettingItem = rowCard(
  { size: [WIDTH, 78] },
  {
    'levelNumber@Label': text('', { at: [-516, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
    'myPoker@': autoLayout({ at: [-108, 0], size: [608, 60], layout: { spacingX: 2, fit: false, align: 'start' } }, {}),
    'emptyHand@Label': text('还没有牌', { at: [-412, 0], anchor: [0, 0.5], color: INK.faded }),
    buttons: row(
      { at: [382, 0], gap: 10 },
      {
        'onTouchClear@': btn('清空', { ...buttonStyle, color: 'paper' }),
        'onTouchDelete@': btn('删除', { ...buttonStyle, color: 'red' }),
        'onTouchOper@': btn('编辑', { ...buttonStyle, color: 'jade' }),
      },
    ),
  },
);

interface Actions {
  edit(): void;
  clear(): void;
  remove(): void;
}

export function showSetting(cell: Node, record: endgameData, number: number, { edit, clear, remove }: Actions): void {
  const parts = fieldsOf(cell, endgameSettingItem);
  parts.levelNumber.text = `第${number}关`;
  parts.emptyHand.node.active = !record.myPoker.length;
  // markedTiles pairs each tile with its marker. A hand of [11, 12] with flg [2, -1] arrives as
  // [11, 2] and [12, -1]. With flg [2] the lengths differ, so both tiles get -1.
  repeat(parts.myPoker, pai_item, markedTiles(record), (tile, [value, marker]) => showPai2d(tile, value, marker));
  UIEventListener.Get(parts.onTouchOper).Click(edit);
  UIEventListener.Get(parts.onTouchClear).Click(clear);
  UIEventListener.Get(parts.onTouchDelete).Click(remove);
}
