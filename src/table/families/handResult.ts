import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import type { ResultWords } from '../protocol/resultWords.ts';
import type { Seat } from '../protocol/seats.ts';
import { addPlayerRow, fitAmounts, type PlayerRow, setRowState } from '../screens/playerRow.ts';
import { seatPositionText } from '../screens/seatPositionText.ts';

export const handResultLayout = dialog(
  { size: [1120, 560], title: '牌局详情' },
  { 'rows@': numberedKids(4, () => group({}, {}), { at: [0, 136], step: [0, -105] }), 'btnClose@': closeBtn() },
);

/** Position and colors of the text below a player's name, which shows where they sit. */
const POSITION_TEXT = { x: -419, lit: '#C2480A', plain: '#4F5FC8' };

interface ResultOptions<Data extends mjDataBase> {
  /** Words for a seat: usually the patterns of its hand, and their value. */
  wordsOf?: (data: Data, site: Seat) => ResultWords;
  /** The mark that shows in which place a player has won, if several players can win. */
  markOf?: (data: Data, site: Seat) => string | undefined;
  /** Whether to highlight the winners' rows instead of the player's own. */
  highlightsWinners?: boolean;
  /** What the player's own seat is called. By default, this depends on which rows are highlighted. */
  ownSeatText?: string;
}

/** Shows where a player sits at the table, instead of their coins. */
export function showPositionText(
  { coin, lb_coins: label }: PlayerRow,
  positionText: string,
  isHighlighted: boolean,
): void {
  coin.active = false;
  label.text = positionText;
  label.node.x = POSITION_TEXT.x;
  label.color = isHighlighted ? POSITION_TEXT.lit : POSITION_TEXT.plain;
}

/** Creates a window that shows all players' tiles at the end of a hand. */
export const handResult = <Data extends mjDataBase>({
  wordsOf = (data, site) => data.sentWords(site),
  markOf,
  highlightsWinners,
  ownSeatText = highlightsWinners ? '自己' : '本家',
}: ResultOptions<Data> = {}) =>
  class HandResult extends formOf(handResultLayout) {
    override init(node: Node): void {
      super.init(node);
      this.aniType = UI_ANI_TYPE.ani_from_mini;
    }

    override reload(): void {
      const { seats } = tableData(mjDataBase).board;
      const rows: PlayerRow[] = [];
      for (const [site, rowNode] of this.rows.children.entries()) {
        rowNode.removeChildren();
        if (seats[site]) rows.push(this.addRow(rowNode, site));
      }

      fitAmounts(rows);
    }

    /** Shows a player's tiles, the patterns that they have won with, and the value of these. */
    addRow(rowNode: Node, site: Seat): PlayerRow {
      const data = tableData(mjDataBase) as Data;
      const { patterns, details } = wordsOf(data, site);
      const row = addPlayerRow(rowNode, site, patterns);
      // There is only room for one detail. The first one usually is the value of the patterns.
      row.lb_score.text = details[0] ?? '';

      const isHighlighted = highlightsWinners ? data.huSites.includes(site) : site === globalData.mySite;
      setRowState(row, isHighlighted ? 'chosen' : 'plain');
      const positionText = site === globalData.ownerSite ? ownSeatText : seatPositionText(site);
      showPositionText(row, positionText, isHighlighted);

      const mark = markOf?.(data, site);
      row.order.node.active = !!mark;
      if (mark) row.order.picture = pictureAt(`art://tiles/mark-${mark}`);

      return row;
    }
  };

export type HandResult = InstanceType<ReturnType<typeof handResult>>;
