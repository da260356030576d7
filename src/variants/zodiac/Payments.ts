import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { roomOf } from '../../table/client/roomOf.ts';
import { uigamehzxlHuType } from '../../table/flow/uigamehzxlHuType.ts';
import type { HandScores } from '../../table/handResults.ts';
import { mjTools } from '../../table/mjTools.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';
import { type Paid, partsOf } from './partsOf.ts';
import { isMost, type zodiacData } from './zodiacData.ts';

const BELL = 'zodiac://bell';
registerSounds({ [BELL]: 'ui-unlock' });

/** Of a gain that can't be more. */
const MOST = { colors: null, color: '#FCA6A6' };

/** Seconds for which a loss is seen before a bell turns it round. */
const LOST = 0.45;

/** Wins and their coins, one line for each that is paid, where golden bells turn losses into as much won. */
export class Payments extends uigamehzxlHuType {
  protected override showSums(scores: HandScores): void {
    // Of a hand that is shown again only what it has brought altogether is known.
    if (globalData.IsReplaying) {
      super.showSums(scores);
      return;
    }
    const { players, players2 = [] } = scores;
    const lines = new Map<number, number>();
    for (const payment of players2.length ? players2 : [players]) {
      for (const player of payment) {
        const rings = player.real_score < 0 && useBell(player);
        for (const part of partsOf(player, payment)) {
          const line = lines.get(player.user_id) ?? 0;
          lines.set(player.user_id, line + 1);
          const sum = this.floatScore(part, line);
          if (sum && isMost(part.real_score / stake())) Object.assign(sum.component(Label)!, MOST);
          if (rings && sum) this.turnRound(sum, part, line);
        }
      }
    }
  }

  /** What is won tells by its colour that it can't be more; of a loss only the last one says something. */
  protected override noteFor({ is_kick }: Paid): string {
    return is_kick ? '(破产)' : '';
  }

  private turnRound(loss: Node, player: Paid, line: number): void {
    this.scheduleOnce(() => {
      loss.active = false;
      const gain = this.floatScore({ ...player, real_score: -player.real_score }, line);
      if (gain && !line) make(image('art://bell-gold', { at: [0, 64], size: [72, 72] }), 'bell', gain);
      hub.AudioHelper.Self?.playClip(BELL);
    }, LOST);
  }
}

/** What a single multiple is worth. */
const stake = () => (roomOf()?.stake ?? 0) / (globalData.isSuibeiRule() ? 10_000 : 1);

/** One turns round all that a player loses with a payment. */
function useBell({ user_id }: Paid): boolean {
  const { bells } = globalData.gameData as zodiacData;
  const site = mjTools.getUidToSiteInGame(user_id);
  if (!bells[site]) return false;
  bells[site]--;
  return true;
}
