import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Size } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { type Face, textWidth } from '../../engine/text/measure.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { breakBetweenNames } from '../screens/breakBetweenNames.ts';
import { amountBesidePanel, amountPosition, tablePlaceOf } from '../screens/SeatPlace.ts';
import { addHiddenSeatSlots } from './slots.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamescore: uigamescore;
  }
}

/** How many points a player has won or lost, and with what. */
interface ScoreChange {
  pSite: Seat;
  change: number;
  /** The patterns that the player has won with. */
  txt: string;
  /** Texts about the single amounts that add up to `change`, if the game sends such amounts. */
  parts?: readonly string[];
}

/**
 * Where each player's points are shown, starting with the player at the bottom of the screen. Each position is between
 * the middle of the table, where a drawn hand is announced, and the player's hand.
 */
const SCORE_POSITIONS = [
  [0, -58],
  [228, 58],
  [0, 206],
  [-228, 58],
] as const;
const [MIN_WIDTH, BOX_HEIGHT] = [190, 64];
/**
 * Maximum width of the boxes at the bottom and top of the screen, so that the player's own box fits next to the button
 * for the next hand. The boxes at the sides always have the minimum width, because they are between the middle of the
 * table and the open hands.
 */
const MAX_WIDTH = 350;
const PADDING = 6;
/** Height of a line of text below the points that a player has won or lost. */
const LINE_HEIGHT = 27;
const TEXT_STYLE = { fit: 'shrink', fontSize: 20, color: INK.cream } as const;
const TEXT_FACE: Face = { font: 'text', weight: 500, size: TEXT_STYLE.fontSize, spacing: 0 };
const WON_COLOR = '#FFD25E';
const LOST_COLOR = '#B9D2FF';

const scoreSlot = darkPanel(
  { size: [MIN_WIDTH, BOX_HEIGHT] },
  {
    'amount@Label': text('', { fontSize: 40, weight: 900, outline: '#2A1440', outlineWidth: 6 }),
    'words@': group({}, {}),
  },
);

export const pointsLayout = screen({
  'root@': group(
    {},
    {
      'slots@': group({}, {}),
    },
  ),
});

/**
 * Shows how many points a player has won or lost, with the reasons in lines below. The box gets the size of this text.
 */
function fillSlot(slotNode: Node, score: ScoreChange, maxWidth: number): void {
  const { amount, words } = fieldsOf(slotNode, scoreSlot);
  const patternLines = score.txt ? breakBetweenNames(`[${score.txt}]`, maxWidth - 4 * PADDING, TEXT_FACE) : [];
  const lines = [...patternLines, ...(score.parts ?? [])].filter(Boolean);

  // The box is as wide as its longest line, within limits.
  const lineWidths = lines.map((line) => textWidth(line, TEXT_FACE) + 4 * PADDING);
  const width = Math.min(maxWidth, Math.max(MIN_WIDTH, ...lineWidths));
  const height = BOX_HEIGHT + lines.length * LINE_HEIGHT;
  const box = transformOf(slotNode);
  box.width = width;
  box.height = height;

  // Positions are measured from the middle of the box. The points are at the top.
  const topEdge = height / 2;
  showPoints(amount, score.change);
  amount.node.y = topEdge - BOX_HEIGHT / 2;

  // The lines follow below, slightly closer to the points than to the lower edge.
  words.removeChildren();
  const firstLineY = topEdge - BOX_HEIGHT - 0.3 * LINE_HEIGHT;
  for (const [index, line] of lines.entries()) {
    const lineY = firstLineY - index * LINE_HEIGHT;
    buildNode(text(line, { ...TEXT_STYLE, at: [0, lineY], size: [width - 2 * PADDING, 26] }), line, words);
  }
}

function showPoints(label: Label, change: number): void {
  const points = Math.abs(change);
  // Tournaments count every point, so the number isn't shortened.
  const pointsText = globalData.matchID > 0 ? points : dovTools.format(points);
  label.text = `${change < 0 ? '-' : '+'}${pointsText}`;
  label.color = change < 0 ? LOST_COLOR : WON_COLOR;
}

const isTournamentHandRunning = (): boolean => globalData.matchID > 0 && globalData.deskStateType !== DeskState.over;

/** Shows next to each player how many points they have won or lost. */
@window('ui_bf_table://uigamescore', pointsLayout)
export class uigamescore extends formOf(pointsLayout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_right;
    addHiddenSeatSlots(this.slots, scoreSlot, SCORE_POSITIONS);
  }

  /**
   * Shows how many points each player has won or lost. Closes after `seconds`, but stays open if `seconds` isn't above
   * 0. If the hand continues (`isAmidHand`), the points are placed so that the discards stay visible.
   */
  setpiaofen(
    this: uigamescore,
    scores: readonly ScoreChange[],
    seconds = -1,
    isAmidHand = isTournamentHandRunning(),
  ): void {
    this.show();

    for (const [view, slotNode] of this.slots.children.entries()) {
      const score = scores.find(({ pSite }) => mjTools.site_2_index(pSite) === view);
      slotNode.active = !!score;
      if (!score) continue;

      const isAtSide = view % 2 === 1;
      fillSlot(slotNode, score, isAtSide ? MIN_WIDTH : MAX_WIDTH);
      slotNode.setPosition(...this.positionOf(view, transformOf(slotNode), isAmidHand));
    }

    if (seconds > 0) void this.hideAfter(seconds);
  }

  /** Hides the points of one player, because something else is now shown in their place. */
  hideAmountOf(site: Seat): void {
    this.slots.children[mjTools.site_2_index(site)]!.active = false;
  }

  /** Returns the center of the box with a player's points, which depends on the size of the box. */
  private positionOf(view: number, { width, height }: Size, isAmidHand: boolean): readonly [x: number, y: number] {
    const { amountAt, freeAreaAt } = tablePlaceOf(view) ?? {};
    const hasOwnPosition = !!(amountAt ?? freeAreaAt);
    if (hasOwnPosition) return amountPosition(this.node, view, width);
    if (isAmidHand) return amountBesidePanel(this.node, view, width);

    const [x, y] = SCORE_POSITIONS[view]!;
    // Additional lines of the player's own box extend towards their hand, so that the middle of the table stays free.
    const isOwn = view === 0;
    return isOwn ? [x, y - (height - BOX_HEIGHT) / 2] : [x, y];
  }

  /**
   * Uses `sleep` because the window's own timer runs late on slow devices, and the window has to close before the next
   * hand begins.
   */
  private async hideAfter(seconds: number): Promise<void> {
    const isCurrent = this.trackOpening();
    await sleep(seconds * 1000);
    if (isCurrent()) this.hide();
  }
}
