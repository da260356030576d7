import { tableData } from '../../../core/state/openTable.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { formatSigned } from '../../../table/coins/amounts.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat, View } from '../../../table/protocol/seats.ts';
import { amountPosition } from '../../../table/screens/SeatPlace.ts';
import { amountStyle, floatIn, scoreLayout, uigamegoldscore } from '../../../table/screens/uigamegoldscore.ts';
import { loadWinNamePicture } from '../../../table/screens/winNamePicture.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { BattleUtils } from '../../model/BattleUtils.ts';
import { itemPicture } from '../../offers/showItem.ts';
import { fanOf } from '../../rules/FanConfig.ts';
import { battleData } from '../battleData.ts';
import type { BattleScores } from '../payments.ts';
import { type ScoreLine, scoreLinesFor } from '../scoreLines.ts';
import { LARGE_SECONDS, screenFillingFan } from '../screenFillingFan.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamebgbjggoldscore: uigamebgbjggoldscore;
  }
}

/** How long a text at a seat is shown, in seconds. */
const SEAT_SECONDS = 0.9;
/** How far above the amount of a win the name of its fan (winning pattern) is shown. */
const NAME_HEIGHT = { own: 66, other: 50 };
/** How far the player's sum is raised to stay above the auto-play strip. */
const STRIP_OFFSET = 80;
/** The width that a player's amount usually takes, in pixels. */
const SUM_WIDTH = 180;
/** Distance between two lines of a sum, as a multiple of the font size. */
const LINE_HEIGHT = 1.05;

/**
 * Shows the fans (winning patterns) of a win, and its coins: the plain amount, what the player's items add to it, and
 * what insurance gives back.
 */
@window('ui_bgbjg://uigamebgbjggoldscore', scoreLayout)
export class uigamebgbjggoldscore extends uigamegoldscore {
  /**
   * Shows the best fan (winning pattern) of each winner if its factor is at least 2. The win itself has already been
   * announced, and the hand usually continues meanwhile.
   */
  override async showHuType(scores: BattleScores): Promise<void> {
    const isCurrent = this.trackOpening();
    // The coins appear in the same place as the sign that announces the move, such as a kong.
    await hub.uiManager.get_loaded_ui('UiGameMain')?.announcementShown;
    if (!isCurrent()) return;

    const { wins } = scores;
    const winners = new Set(wins.map(({ site }) => site));

    const largeFan = screenFillingFan(scores);
    if (largeFan) {
      await this.announceName(largeFan.name, true, LARGE_SECONDS);
      if (!isCurrent()) return;
      this.reload();
      // If others have won as well, the names at the seats tell whose hand it was.
      if (winners.size === 1) return;
    }

    for (const site of winners) {
      const winsOfSeat = wins.filter((win) => win.site === site);
      const fan = fanOf(BattleUtils.getHudataToEffert(winsOfSeat));
      if (fan && fan.multiple >= 2) void this.showHuName(mjTools.site_2_index(site), fan.name);
    }
  }

  /** Shows a short text at a player's seat. */
  async showHuName(view: View, words: string): Promise<void> {
    const isCurrent = this.trackOpening();
    const picture = await loadWinNamePicture(words);
    if (!isCurrent()) return;

    const [x, amountY] = this.placeOf(view);
    const y = amountY + (view === 0 ? NAME_HEIGHT.own : NAME_HEIGHT.other);

    // Not every text has a picture.
    const label = picture
      ? image(picture, { at: [x, y], size: [168, 80] })
      : text(words, { at: [x, y], ...amountStyle(true, view), fontSize: 38 });
    const node = buildNode(label, 'name', this.root);

    node.setScale(0.9);
    tween(node)
      .to(0.2, { scale: 1 })
      .delay(SEAT_SECONDS)
      .to(0.1, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }

  /** Also shows players who pay nothing because an insurance item has covered their loss. */
  protected override showAmounts({ players }: BattleScores): void {
    for (const player of players) this.showSum(player);
  }

  protected override showSum({ user_id, pays }: BattleScores['players'][number]): Node | null {
    const site: Seat = mjTools.getUidToSiteInGame(user_id);
    const view = mjTools.site_2_index(site);
    const lines = scoreLinesFor(pays, tableData(battleData).cardsOf(site));
    const isSeated = view >= 0;
    if (!isSeated || !lines.length) return null;

    // In the crazy hours, a player can also win in the same round. The name of their hand is then shown in this place.
    const isInsured = pays.some(({ playouts_gold }) => playouts_gold);
    const hasAlsoWon = pays.some(({ gold_num }) => gold_num > 0);
    if (isInsured && !hasAlsoWon) void this.showHuName(view, '免输');

    const column = this.addLines(view, lines);
    floatIn(column);

    return column;
  }

  /** Adds the lines of a player's settlement one below the other, the first one at the player's usual place. */
  private addLines(view: View, lines: readonly ScoreLine[]): Node {
    const column = buildNode(group({ at: this.placeOf(view) }, {}), 'score', this.root);
    let y = 0;
    for (const [row, line] of lines.entries()) {
      const textStyle = amountStyle(line.sum > 0, view);
      // The lines below the first one are smaller.
      const fontSize = row > 0 ? 0.7 * textStyle.fontSize : textStyle.fontSize;
      buildNode(lineLayout(line, { ...textStyle, fontSize }, y), `line${row}`, column);
      y -= LINE_HEIGHT * fontSize;
    }

    return column;
  }

  private placeOf(view: View): readonly [x: number, y: number] {
    const [x, y] = amountPosition(this.node, view, SUM_WIDTH);
    const isCovered = view === 0 && tableData(battleData).trusteeshipState;
    return [x, y + (isCovered ? STRIP_OFFSET : 0)];
  }
}

/** Layout of a sum, followed by the pictures of the items that have contributed to it. */
function lineLayout({ sum, items }: ScoreLine, textStyle: ReturnType<typeof amountStyle>, y: number) {
  const side = 1.1 * textStyle.fontSize;
  const icons = items.map((id, at) => [`item${at}`, image(itemPicture(id), { size: [side, side] })] as const);
  const words = text(formatSigned(sum), textStyle);
  return autoLayout({ at: [0, y], layout: { spacingX: 4, align: 'middle' } }, { words, ...Object.fromEntries(icons) });
}
