import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';
import { nameAt } from '../../services/player/showPlayer.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { type mjClientBase, playsHere } from '../../table/client/mjClientBase.ts';
import { type Steps, withMore } from '../../table/client/steps.ts';
import { trustees } from '../../table/client/turns.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { adviceSteps } from './adviceSteps.ts';
import { FLIPS } from './codes.ts';
import { dbxlKinds } from './kinds.ts';
import { dbxl, requests } from './messages.ts';
import { angrySteps, codedSteps, SHOW, showFor, winnerOf, zodiacSteps } from './steps.ts';
import { voiceFor } from './voice.ts';
import { zodiac } from './zodiac.ts';
import { dbxlData } from './zodiacData.ts';

type Message<Id> = MessageOf<typeof dbxl, Id>;

const FATE = 'zodiac://fate';
registerSounds({ [FATE]: { say: '天命时刻', file: 'mj-hand-down' } });

/** The last tiles are seen, then covered; who is to draw chooses one, and the others look on. */
function offerFate(client: mjClientBase, { pSite: Site, PaiVal: values }: Message<320>): void {
  const choose = (PaiVal: number) => client.sendOwn(320, requests[320], { Site, PaiVal });
  hub.uiManager.getUiFrm('uigamedbxlTMSelect', (form) => {
    form.show();
    void form.offerTiles(values, Site === globalData.mySite && playsHere() ? choose : null, nameAt(Site));
  });
}

/** A computer may have chosen before the tiles are seen here for the first time. */
async function showFate(_client: mjClientBase, { PaiVal }: Message<321>): Promise<void> {
  hub.AudioHelper.Self?.playClip(FATE);
  const form = await hub.uiManager.getUiFrmPromise('uigamedbxlTMSelect');
  await showFor(SHOW.fate, form, form?.revealTile(PaiVal));
}

/** A win is called by its name alone, a moment later; a recorded hand has no names. */
class TreasureVoice extends voiceFor(dbxlKinds) {
  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    if (code !== Opt_Enum_MJ.OPT_HU || globalData.IsReplaying) await super.playOper(site, code, tile);
  }
}

/** What is won on tiles that are turned over has no name either. */
function callFlip(_client: mjClientBase, message: Message<254>): void {
  const winner = globalData.IsReplaying ? undefined : winnerOf(message);
  if (winner !== undefined) (globalData.gameSound as MjSoundBase).playHutypeSound(winner, '');
}

const steps: Steps<mjClientBase> = {
  ...zodiacSteps,
  ...angrySteps,
  ...adviceSteps,
  ...codedSteps,
  ...Object.fromEntries(FLIPS.map((id) => [id, withMore(codedSteps[id], callFlip)])),
  320: { play: offerFate, hold: 0 },
  321: { play: showFate, hold: SHOW.fate },
};

/** Treasures in a blood battle to the last tile. */
export default zodiac({
  messages: dbxl,
  data: dbxlData,
  steps,
  arrivals: {
    506: (client, message) => {
      // The whole table, which comes first then, would empty it again.
      if (client.isAsking) return false;
      trustees(client, message);
      return true;
    },
  },
  voice: TreasureVoice,
  tiles: 120,
});
