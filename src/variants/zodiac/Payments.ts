import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { roomOf } from '../../table/client/roomOf.ts';
import { formatSigned } from '../../table/coins/amounts.ts';
import { uigamehzxlHuType } from '../../table/flow/uigamehzxlHuType.ts';
import { mjTools } from '../../table/mjTools.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { type PlayerPayment, splitPayment } from './splitPayment.ts';
import { reachesCap, zodiacData } from './zodiacData.ts';

const BELL_SOUND = 'zodiac://bell';
registerSounds({ [BELL_SOUND]: 'ui-unlock' });

/** Style of a gain that reaches the highest multiple that the room allows. */
const MAX_STYLE = { colors: null, color: '#FCA6A6' };

/** How long a loss is shown before a golden bell (an item of the player) turns it into a gain, in seconds. */
const LOSS_TIME = 0.45;

/**
 * Shows wins and their coins, with a line for each payment. Golden bells (items that players own) turn a player's
 * losses into gains of the same amount.
 */
export class Payments extends uigamehzxlHuType {
  // A player may have several gains at once, each in a line of its own.
  protected override readonly splitsDoubledGains = false;

  /** Shortens large amounts, which are common at these tables. */
  protected override formatSum(amount: number): string {
    return formatSigned(amount);
  }

  protected override showAmounts(scores: HandScores): void {
    // A replay only contains each player's total, not the separate payments.
    if (globalData.IsReplaying) {
      super.showAmounts(scores);
      return;
    }

    const payments = scores.players2?.length ? scores.players2 : [scores.players];
    const lineCounts = new Map<number, number>();
    for (const payment of payments) {
      for (const player of payment) this.showPayment(player, payment, lineCounts);
    }
  }

  /** Shows what a player gains or loses in a payment. `lineCounts` contains how many lines each player has already. */
  private showPayment(player: PlayerPayment, payment: readonly PlayerPayment[], lineCounts: Map<number, number>): void {
    const isGuarded = player.real_score < 0 && useBell(player);
    const isOwn = player.user_id === globalData.myUid;
    const parts = splitPayment(player, payment);
    for (const part of parts) {
      const line = lineCounts.get(player.user_id) ?? 0;
      lineCounts.set(player.user_id, line + 1);
      const sumNode = this.showPart(part, line);
      if (!sumNode || !isGuarded) continue;
      // The player's own lines go up, those of the others go down.
      const isLowest = isOwn ? line === 0 : part === parts.at(-1);
      this.turnIntoGain(sumNode, part, line, isLowest);
    }
  }

  /** Shows one amount of a payment in its own line. */
  private showPart(part: PlayerPayment, line: number): Node | null {
    const sumNode = this.showSum(part, line);
    if (!sumNode) return null;

    const multiple = part.real_score / stakeOfRoom();
    if (reachesCap(multiple)) Object.assign(sumNode.component(Label)!, MAX_STYLE);
    return sumNode;
  }

  /**
   * Notes that the player has run out of coins or that a gain is doubled. If a payment has reached the maximum, the
   * color of the winner's gain already shows that.
   */
  protected override sumNoteOf({ is_kick, is_double }: PlayerPayment, score: number): string {
    return `${is_kick ? '(破产)' : ''}${is_double && score > 0 ? '(加倍)' : ''}`;
  }

  /** Turns a loss into a gain after a moment, because the player has used a golden bell. The bell appears below it. */
  private turnIntoGain(loss: Node, player: PlayerPayment, line: number, hasBell: boolean): void {
    this.scheduleOnce(() => {
      loss.active = false;
      const gain = this.showSum({ ...player, real_score: -player.real_score, is_double: 0 }, line);
      if (gain && hasBell) buildNode(image('art://bell-gold', { at: [0, -64], size: [72, 72] }), 'bell', gain);
      hub.AudioHelper.Self?.playClip(BELL_SOUND);
    }, LOSS_TIME);
  }
}

/** Returns the amount that a player pays for a win with the multiple 1. */
function stakeOfRoom(): number {
  const stake = roomOf()?.stake ?? 0;
  return globalData.isSuibeiRule() ? stake / 10_000 : stake;
}

/**
 * Uses up one of the player's golden bells, if they have any. A bell turns everything that the player loses in one
 * payment into gains.
 */
function useBell({ user_id }: PlayerPayment): boolean {
  const { bells } = tableData(zodiacData);
  const site = mjTools.getUidToSiteInGame(user_id);
  if (!bells[site]) return false;

  bells[site]--;
  return true;
}
