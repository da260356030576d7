import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';
import { uigamehzxlHuType } from '../../table/flow/uigamehzxlHuType.ts';
import type { HandScores } from '../../table/handResults.ts';
import { mjTools } from '../../table/mjTools.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';
import type { zodiacData } from './zodiacData.ts';

const BELL = 'zodiac://bell';
registerSounds({ [BELL]: 'ui-unlock' });

/** Seconds for which a loss is seen before a bell turns it round. */
const LOST = 0.45;

/** Wins and their coins, where golden bells turn a loss into as much won. */
export class Payments extends uigamehzxlHuType {
  protected override floatScore(player: HandScores['players'][number]): Node | null {
    const loss = super.floatScore(player);
    const { bells } = globalData.gameData as zodiacData;
    const site = mjTools.getUidToSiteInGame(player.user_id);
    if (!loss || player.real_score > 0 || !bells[site]) return loss;
    bells[site]--;
    this.scheduleOnce(() => {
      loss.active = false;
      const gain = super.floatScore({ ...player, real_score: -player.real_score });
      if (gain) make(image('art://bell-gold', { at: [0, 64], size: [72, 72] }), 'bell', gain);
      hub.AudioHelper.Self?.playClip(BELL);
    }, LOST);
    return loss;
  }
}
