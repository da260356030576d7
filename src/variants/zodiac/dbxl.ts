import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';
import { nameAt } from '../../services/player/showPlayer.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { isPlayingHere, type mjClientBase } from '../../table/client/mjClientBase.ts';
import { hideDetails } from '../../table/client/showDetails.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { updateAutoPlay } from '../../table/client/turns.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { adviceSteps } from './adviceSteps.ts';
import { FLIP_CODES } from './codes.ts';
import { dbxlKinds } from './kinds.ts';
import { dbxl, requests } from './messages.ts';
import {
  angrySteps,
  codedSteps,
  EFFECT_SECONDS,
  hideAdvice,
  hideAfterTimeout,
  winnersOf,
  zodiacSteps,
} from './steps.ts';
import { voiceFor } from './voice.ts';
import { zodiac } from './zodiac.ts';
import { dbxlData } from './zodiacData.ts';

const FATE_SOUND = 'zodiac://fate';
registerSounds({ [FATE_SOUND]: { say: '天命时刻', file: 'mj-hand-down' } });

/**
 * Shows the last tiles of the wall and then covers them. The player who draws next chooses one of them while the other
 * players watch.
 */
function offerFate(client: mjClientBase, { pSite, PaiVal: values }: MessageOf<typeof dbxl.FATE_OFFER>): void {
  const isOwnChoice = pSite === globalData.mySite && isPlayingHere();
  const sendChoice = (value: number) =>
    client.sendGameRequest(requests, requests.FATE_CHOICE, { Site: pSite, PaiVal: value });

  hideAdvice();
  // While another player chooses, this player may continue to read the list of payments.
  if (isOwnChoice) hideDetails();
  showAndSetUp(
    'uigamedbxlTMSelect',
    (form) => void form.offerTiles(values, isOwnChoice ? sendChoice : null, nameAt(pSite)),
  );
}

/** Turns over the chosen tile. Waits for the window, because a bot may choose a tile before the window has loaded. */
async function showFate(_client: mjClientBase, { PaiVal }: MessageOf<typeof dbxl.FATE>): Promise<void> {
  hub.AudioHelper.Self?.playClip(FATE_SOUND);
  const form = await hub.uiManager.getUiFrmPromise('uigamedbxlTMSelect');
  await hideAfterTimeout(EFFECT_SECONDS.fate, form, form?.revealTile(PaiVal));
}

/**
 * The voice of this table. It doesn't announce that a player wins, because it names the winning pattern a moment later.
 * Recorded hands contain no names of patterns, so their wins are announced as usual.
 */
class TreasureVoice extends voiceFor(dbxlKinds) {
  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const isNamedLater = code === Opt_Enum_MJ.OPT_HU && !globalData.IsReplaying;
    if (!isNamedLater) await super.playOper(site, code, tile);
  }
}

/** Announces a win on turned-over tiles. Doesn't name a pattern, because the message contains none. */
function announceFlip(_client: mjClientBase, message: MessageOf<typeof dbxl.OPT_JSSK_HU>): void {
  const [winner] = globalData.IsReplaying ? [] : winnersOf(message);
  if (winner !== undefined) (globalData.gameSound as MjSoundBase).playHutypeSound(winner, '');
}

const steps: Steps<mjClientBase> = defineSteps(dbxl, {
  ...zodiacSteps,
  ...angrySteps,
  ...adviceSteps,
  ...codedSteps,
  ...Object.fromEntries(FLIP_CODES.map((id) => [id, extendStep(codedSteps[id], announceFlip)])),
  FATE_OFFER: { play: offerFate, holdSeconds: 0 },
  FATE: { play: showFate, holdSeconds: EFFECT_SECONDS.fate },
});

/**
 * Blood battle (a hand that goes on after a win) with treasures, which are tiles that multiply wins. Played until the
 * wall is empty.
 */
export default zodiac({
  messages: dbxl,
  data: dbxlData,
  steps,
  arrivals: defineHandlers(dbxl, {
    OPT_TUOGUAN: (client, message) => {
      // While the table is being restored, the message has to wait, because the restored table would reset auto-play.
      if (client.isTableRequested) return false;
      updateAutoPlay(client, message);
      return true;
    },
  }),
  voice: TreasureVoice,
  tiles: 120,
});
