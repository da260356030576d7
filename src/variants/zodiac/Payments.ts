import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { roomOf } from '../../table/client/roomOf.ts';
import { uigamehzxlHuType } from '../../table/flow/uigamehzxlHuType.ts';
import { mjTools } from '../../table/mjTools.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { type PlayerPayment, splitPayment } from './partsOf.ts';
import { reachesCap, zodiacData } from './zodiacData.ts';

const BELL_SOUND = 'zodiac://bell';
registerSounds({ [BELL_SOUND]: 'ui-unlock' });

/** Colours for a gain that has reached the maximum. */
const MAX_STYLE = { colors: null, color: '#FCA6A6' };

/** How long a loss is shown before a bell turns it into a gain, in seconds. */
const LOSS_TIME = 0.45;

/**
 * Shows wins and their coins, with a line for each payment. Golden bells turn a player's losses into gains of the same
 * amount.
 */
export class Payments extends uigamehzxlHuType {
  protected override showAmounts(scores: HandScores): void {
    // In a replay, only the total of a hand is known.
    if (globalData.IsReplaying) {
      super.showAmounts(scores);
      return;
    }
    const { players, players2 = [] } = scores;
    const lines = new Map<number, number>();
    for (const payment of players2.length ? players2 : [players]) {
      for (const player of payment) {
        const hasBell = player.real_score < 0 && useBell(player);
        for (const part of splitPayment(player, payment)) {
          const line = lines.get(player.user_id) ?? 0;
          lines.set(player.user_id, line + 1);
          const sum = this.showSum(part, line);
          if (sum && reachesCap(part.real_score / stake())) Object.assign(sum.component(Label)!, MAX_STYLE);
          if (hasBell && sum) this.turnIntoGain(sum, part, line);
        }
      }
    }
  }

  /**
   * A gain needs no note, because its colour shows that it is the maximum. A loss only has a note if the player has run
   * out of coins.
   */
  protected override sumNoteOf({ is_kick }: PlayerPayment): string {
    return is_kick ? '(破产)' : '';
  }

  private turnIntoGain(loss: Node, player: PlayerPayment, line: number): void {
    this.scheduleOnce(() => {
      loss.active = false;
      const gain = this.showSum({ ...player, real_score: -player.real_score }, line);
      if (gain && !line) buildNode(image('art://bell-gold', { at: [0, 64], size: [72, 72] }), 'bell', gain);
      hub.AudioHelper.Self?.playClip(BELL_SOUND);
    }, LOSS_TIME);
  }
}

/** Returns the amount that corresponds to a multiple of 1. */
const stake = () => (roomOf()?.stake ?? 0) / (globalData.isSuibeiRule() ? 10_000 : 1);

/**
 * Uses up one of the player's bells, if they have any. A bell turns everything that they lose with one payment into
 * gains.
 */
function useBell({ user_id }: PlayerPayment): boolean {
  const { bells } = tableData(zodiacData);
  const site = mjTools.getUidToSiteInGame(user_id);
  if (!bells[site]) return false;
  bells[site]--;
  return true;
}
