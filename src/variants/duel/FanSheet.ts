import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { showPositionText } from '../../table/families/handResult.ts';
import { parseResultWords } from '../../table/protocol/resultWords.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { addPlayerRow } from '../../table/screens/playerRow.ts';
import { seatPositionText } from '../../table/screens/seatPositionText.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { duelData } from './duelData.ts';

/** Patterns worth at least this many fan (番) are shown in large type. */
const GREAT_FAN = 88;
/**
 * Number of entries at the end of `hunameArr` that aren't patterns: the winner's multiplier, the opponent's multiplier,
 * and the total fan.
 */
const SUM_ENTRIES = 3;
/** Width of a flower tile; two rows of four fit next to the hand. */
const FLOWER_WIDTH = 30;
const PATTERN_SIZE = { width: 300, height: 44 } as const;
/** Height of the space for the patterns. If a hand has too many, they are scaled down. */
const PATTERNS_HEIGHT = 180;

export const fanSheetLayout = dialog(
  { size: [1120, 560], title: '牌局详情' },
  {
    'winner@': group({ at: [0, 136] }, {}),
    'flowers@': autoLayout({ at: [446, 136], size: [4 * FLOWER_WIDTH, 0], layout: { kind: 'grid', fit: true } }, {}),
    'great@': autoLayout({ at: [0, 34], layout: { spacingX: 40 } }, {}),
    'kinds@': autoLayout({ at: [0, -76], size: [3 * PATTERN_SIZE.width, 0], layout: { kind: 'grid', fit: true } }, {}),
    'sum@Label': text('', { at: [0, -218], fontSize: 34, weight: 900, color: '#C8342A' }),
    'btnClose@': closeBtn(),
  },
);

const patternRow = (name: string, fans: number) =>
  group(
    { size: [PATTERN_SIZE.width, PATTERN_SIZE.height] },
    {
      name: text(name, { at: [-100, 0], anchor: [0, 0.5], fontSize: 26, color: INK.second }),
      fans: text(`${fans}番`, { at: [110, 0], anchor: [1, 0.5], fontSize: 26, weight: 700 }),
    },
  );

/** Shows how the winning hand was scored. */
export class FanSheet extends formOf(fanSheetLayout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(): void {
    const { record } = tableData(duelData);
    for (const row of [this.winner, this.flowers, this.great, this.kinds]) row.removeChildren();

    if (!record) {
      this.sum.text = '流局';
      return;
    }

    const isOwnWin = record.husite === globalData.ownerSite;
    const winnerRow = addPlayerRow(this.winner, record.husite);
    showPositionText(winnerRow, isOwnWin ? '自己' : seatPositionText(record.husite), true);

    for (const [index, { paiVal }] of record.buhuaArr.entries()) {
      showFlatTile(buildNode(flatTile(FLOWER_WIDTH), String(index), this.flowers), paiVal);
    }

    const patterns = record.hunameArr.slice(0, -SUM_ENTRIES);
    for (const { huname, fan } of patterns) this.addPattern(huname, fan);
    this.fitPatterns();

    this.sum.text = formatScore(record);
  }

  private addPattern(name: string, fan: number): void {
    const isGreat = fan >= GREAT_FAN;
    if (isGreat) buildNode(text(`${name} ${fan}番`, { fontSize: 44, weight: 900, color: '#E0701A' }), name, this.great);
    else buildNode(patternRow(name, fan), name, this.kinds);
  }

  private fitPatterns(): void {
    this.kinds.component(Layout)!.arrange();
    this.kinds.setScale(Math.min(1, PATTERNS_HEIGHT / transformOf(this.kinds).height));
  }
}

/** Shows how the multiplier of the win was computed. Returns an empty text if the server sent no sums. */
function formatScore({ hunameArr, scoreArr, husite }: NonNullable<duelData['record']>): string {
  if (hunameArr.length < SUM_ENTRIES) return '';

  // After the patterns, the list contains the numbers from which the multiplier is computed.
  const sums = hunameArr.slice(-SUM_ENTRIES).map(({ fan }) => fan);
  const [winnerFactor = 1, opponentFactor = 1, totalFan = 0] = sums;
  const multiplier = totalFan * winnerFactor * opponentFactor;
  const calculation = `${totalFan}番 × ${winnerFactor} × ${opponentFactor} = ${multiplier}倍`;

  // The winner's text ends with the multiplier that was actually paid, for example 200倍. It is lower than the computed
  // one if the payment was capped.
  const [paidText = ''] = parseResultWords(scoreArr[husite]?.strContent).details;
  const paidMultiplier = Number.parseInt(paidText, 10) || multiplier;
  const isCapped = paidMultiplier < multiplier;

  return isCapped ? `${calculation}，封顶${paidMultiplier}倍` : calculation;
}
