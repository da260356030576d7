/*
 * Builds a page of switches from a list of option names. A name's index in that list places both
 * its labelled cell and its switch, which sit in two separate groups, so both loops have to walk
 * the same list in the same order. Each switch node is named after its option. The voice cell and
 * its two checks take the index that follows the last option, so they move when the list grows.
 */
import type { Node } from '../../../engine/Node.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { element, group, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { toggle } from '../../../ui/kit/elements/inputs.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { OptionName } from './BaseSettingPage.ts';

/**
 * Because the type is a `Record` over `OptionName`, an option added there doesn't compile until it
 * has a label here, even if no page lists it.
 */
const LABELS: Record<OptionName, string> = {
  music: '背景音乐',
  sound: '游戏音效',
  frame: '高帧率',
  chupai: '双击出牌',
  chupaifangda: '出牌放大',
  paifangda: '大牌面',
  fangyan: '方言语音',
  hupaizhendong: '胡牌震动',
};

const CELL = { width: 404, height: 82, gap: 14 };
const labelStyle = { anchor: [0, 0.5], weight: 700, at: [-180, 0] } as const;

/** Returns the position of a cell in two columns. Cell 0 is in the upper left corner. */
function positionOf(index: number): [x: number, y: number] {
  const column = index % 2;
  const row = Math.floor(index / 2);
  // The columns lie on either side of x = 0 and the rows go down from y = 0. Index 3 is column 1,
  // row 1: x = 0.5 * (404 + 14) = 209 and y = -(82 + 14) = -96.
  return [(column - 0.5) * (CELL.width + CELL.gap), -row * (CELL.height + CELL.gap)];
}

const optionCell = (index: number, label: string) =>
  rowCard({ at: positionOf(index), size: [CELL.width, CELL.height] }, { text: text(label, labelStyle) });

/**
 * Page with one cell for each of the given options. In the last cell, players choose between a male and a female voice.
 */
export const generalPage = withOwnFields((names: readonly OptionName[]) =>
  group(
    { at: [0, 178] },
    {
      cells: element({}, (node: Node) => {
        for (const [index, name] of names.entries()) buildNode(optionCell(index, LABELS[name]), name, node);
      }),
      'voiceCell@': optionCell(names.length, '语音'),
      // The switches are placed over their cells.
      'toggles@': element({}, (node: Node) => {
        for (const [index, name] of names.entries()) {
          const [x, y] = positionOf(index);
          // The cell reaches 202 to each side of its centre, so an offset of 136 puts the switch
          // near the right edge, opposite the label.
          buildNode(toggle({ at: [x + 136, y] }), name, node);
        }
      }),
      'voices@': withComponent(
        group(
          { at: positionOf(names.length) },
          {
            'male@Toggle': labelledCheck('男声', { at: [-30, 0], color: INK.main }),
            'female@Toggle': labelledCheck('女声', { at: [88, 0], color: INK.main }),
          },
        ),
        'ToggleContainer',
        ToggleContainer,
      ),
      'ver@Label': text('', { at: [0, -408], fontSize: 20, color: INK.faded }),
    },
  ),
);
