import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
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
import { bellGain } from './bellGain.ts';
import { type PlayerPayment, splitPayment } from './splitPayment.ts';
import { reachesCap, zodiacData } from './zodiacData.ts';

const BELL_SOUND = 'zodiac://bell';
registerSounds({ [BELL_SOUND]: 'ui-unlock' });

/** Style of a gain that reaches the highest multiple that the room allows. */
const MAX_STYLE = { colors: null, color: '#FCA6A6' };

/** How long a loss is shown before a golden bell (an item of the player) turns it into a gain, in seconds. */
const LOSS_TIME = 0.45;

/** An amount that a player wins or loses. Each has a line of its own, because a player may have several at once. */
interface Line {
  amount: PlayerPayment;
  /** Whether a golden bell turns this loss into a gain. */
  isGuarded: boolean;
}

/**
 * Shows wins and their coins, with a line for each payment. Golden bells (items that players own) turn a player's
 * losses into gains of the same amount.
 */
export class Payments extends uigamehzxlHuType {
  // A player may have several gains at once, each in a line of its own.
  protected override readonly splitsDoubledGains = false;
  /** The last message in which a golden bell has turned a loss into a gain. */
  private scoresWithBell: HandScores | null = null;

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
    const uids = new Set(payments.flat().map(({ user_id }) => user_id));

    for (const uid of uids) {
      const lines = payments.flatMap((payment) => linesOf(uid, payment));
      const lineNodes = lines.map(({ amount }, index) => this.showLine(amount, index));

      const hasUsedBell = lines.some(({ isGuarded }) => isGuarded);
      if (!hasUsedBell) continue;
      this.scoresWithBell = scores;
      this.scheduleOnce(() => this.turnIntoGains(lines, lineNodes), LOSS_TIME);
    }
  }

  /**
   * If a golden bell was used, the message still contains the loss. The receivers then look up the new balances, which
   * the server has sent separately.
   */
  protected override reportNewBalances(scores: HandScores): void {
    if (scores === this.scoresWithBell) eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd);
    else super.reportNewBalances(scores);
  }

  private showLine(amount: PlayerPayment, index: number): Node | null {
    const node = this.showSum(amount, index);
    const multiple = amount.real_score / stakeOfRoom();
    if (node && reachesCap(multiple)) Object.assign(node.component(Label)!, MAX_STYLE);
    return node;
  }

  /**
   * Notes that the player has run out of coins or that a gain is doubled. If a payment has reached the maximum, the
   * color of the winner's gain already shows that.
   */
  protected override sumNoteOf({ is_kick, is_double }: PlayerPayment, score: number): string {
    return `${is_kick ? '(破产)' : ''}${is_double && score > 0 ? '(加倍)' : ''}`;
  }

  /** Turns the losses for which a player has used golden bells into gains. A bell appears below all of their lines. */
  private turnIntoGains(lines: readonly Line[], lineNodes: readonly (Node | null)[]): void {
    const newNodes = lines.map(({ amount, isGuarded }, index) => {
      const node = lineNodes[index]!;
      if (!isGuarded) return node;

      node.active = false;
      return this.showSum({ ...amount, real_score: -amount.real_score, is_double: 0 }, index);
    });

    // For the player at the bottom of the screen, each further line is above the previous one. For the other players, it
    // is below.
    const site = mjTools.getUidToSiteInGame(lines[0]!.amount.user_id);
    const isAtBottom = mjTools.site_2_index(site) === 0;
    const lowestNode = isAtBottom ? newNodes[0] : newNodes.at(-1);
    // Null if the player has left the desk.
    if (lowestNode) buildNode(image('art://bell-gold', { at: [0, -64], size: [72, 72] }), 'bell', lowestNode);
    hub.AudioHelper.Self?.playClip(BELL_SOUND);
  }
}

/**
 * Returns the amounts that a player wins or loses in a payment. If they lose coins and own a golden bell, it is used up.
 */
function linesOf(uid: number, payment: readonly PlayerPayment[]): Line[] {
  const player = payment.find(({ user_id }) => user_id === uid);
  if (!player) return [];

  const isGuarded = player.real_score < 0 && useBell(player);
  return splitPayment(player, payment).map((amount) => ({ amount, isGuarded }));
}

/** Returns the amount that a player pays for a win with the multiple 1. */
function stakeOfRoom(): number {
  const stake = roomOf()?.stake ?? 0;
  return globalData.isSuibeiRule() ? stake / 10_000 : stake;
}

/**
 * Uses up one of the player's golden bells, if they have any. A bell turns everything that the player loses in one
 * payment into gains, which are added to their list of payments.
 */
function useBell({ user_id, real_score }: PlayerPayment): boolean {
  const data = tableData(zodiacData);
  const site = mjTools.getUidToSiteInGame(user_id);
  if (!data.bells[site]) return false;

  data.bells[site]--;

  // Without the bell's gain, the total of the list would differ from what the player has won.
  const { scores, extradata } = bellGain(site, -real_score);
  data.analysis_Details(scores, extradata);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);

  return true;
}
