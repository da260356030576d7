import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { showScores, showScoresOnly, storeWinnerTexts } from '../../table/client/end.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { closeProfile } from '../../table/players/playerProfile.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { isWild } from '../../table/tiles/looks.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { doHorsesAddDoublings } from './kwxData.ts';
import { plain } from './messages.ts';
import type { Client } from './steps.ts';

/** Minimum number of doublings for a win to be shown with a chest that opens. */
const MIN_DOUBLINGS = 6;
/** How long the coins and the animation of the opening chest are shown, in seconds. */
const [COINS_TIME, CHEST_TIME] = [2, 7];
/** If this many horses (tiles drawn after a win) are drawn and none of them hits, all of them count. */
const ALL_HORSES = 6;

const EFFECT_WINDOWS = ['uigamefkkwxmaima', 'uigameshiykwxmaima', 'uigamecjwfkwxbighu'] as const;
/** Closes earlier effects, because on a slow device one may still be running when the next step starts. */
export function closeEffects(): void {
  hideWindows(...EFFECT_WINDOWS);
  hub.uiManager.get_loaded_ui('uiGameCameraShow')?.destroyRender();
}

/** Steps from a win to the settlement. */
export const endSteps: Steps<Client> = defineSteps(plain, {
  HORSES: extendStep({ play: showHorses, holdSeconds: 8, ackId: plain.HORSES }, closeEffects),
  PATTERN_NAMES: extendStep({ play: announceNames, holdSeconds: 5, ackId: plain.PATTERN_NAMES }, closeEffects),
  HAND_RECORD: { play: storeResults, holdSeconds: 0 },
  coinsPaid: {
    ...extendStep({ play: payOut }, closeEffects),
    holdSeconds: (scores: HandScores) => COINS_TIME + (chestOf(scores) ? CHEST_TIME : 0),
  },
});

/** Turns over the horses, which are tiles drawn after a win, and shows which of them hit. */
async function showHorses({ data }: Client, message: MessageOf<typeof plain.HORSES>): Promise<void> {
  if (!message.maima_data.length) return;

  data.horses = message;
  const horses = message.maima_data.map(({ paiVal: value, paiflg: flag, iszhongma }) => ({
    value: data.faceOf({ value, flag }),
    isHit: iszhongma > 0,
    mark: isWild({ value, flag }, []) ? data.wildMark : undefined,
  }));

  const formName = doHorsesAddDoublings() ? 'uigamefkkwxmaima' : 'uigameshiykwxmaima';
  const form = await openForm(formName);
  if (!form) return;

  form.owner = message.maima_site;
  await form.reveal(horses, doAllHorsesCount(message));
}

/** In most of these games, all horses count if the maximum number of them was drawn and none has hit. */
function doAllHorsesCount({ maima_data: horses, hufen }: MessageOf<typeof plain.HORSES>): boolean {
  if (doHorsesAddDoublings()) return false;

  const areAllDrawn = horses.length === ALL_HORSES && hufen === ALL_HORSES;
  const hasHit = horses.some(({ iszhongma }) => iszhongma > 0);
  return areAllDrawn && !hasHit;
}

async function announceNames(_client: Client, { huname }: MessageOf<typeof plain.PATTERN_NAMES>): Promise<void> {
  const form = await openForm('uigamecjwfkwxbighu');
  await form?.showHuType({ extradata: huname.join() });
  form?.hide();
}

/** Stores the details of the hand. The texts also go where the settlement of all mahjong games reads them. */
function storeResults({ data }: Client, results: MessageOf<typeof plain.HAND_RECORD>): void {
  data.results = results;

  const texts = results.playArr.map(({ site: pSite, txt_1: patterns, txt_2: value }) => {
    // Players with a text before the colon are stored as winners, so keep the colon if there is only a value.
    const strContent = value ? `${patterns}:${value}` : patterns;
    return { pSite, strContent };
  });
  storeWinnerTexts(data, texts);
}

/**
 * Returns the data for the chest animation that celebrates a great win. Null if the player hasn't won, or if the win
 * has too few doublings.
 */
function chestOf({ operateinfo = '', base = 0, players }: HandScores) {
  const wonAmount = players.find(({ user_id }) => user_id === globalData.myUid)?.real_score ?? 0;
  if (wonAmount <= 0) return null;

  // `operateinfo` begins with a factor for the stake and the number of doublings, for example '1,6'.
  const [winInfo = ''] = operateinfo.split('|');
  const [factor = 1, doublings = 0] = winInfo.split(',').map(Number);
  if (doublings < MIN_DOUBLINGS) return null;

  return { stake: base * factor, doublings, won: wonAmount };
}

/** Shows the payments, after a great win first with a chest that opens. */
async function payOut(client: Client, scores: HandScores): Promise<void> {
  const chest = chestOf(scores);
  if (chest) {
    closeProfile();
    const form = await openForm('uigameshiykwxbaofen');
    // The server sends the stake multiplied by `stakeFactor`.
    await form?.open({ ...chest, stake: chest.stake / client.data.stakeFactor });
  }

  // Games with this message have already announced the patterns of the win.
  const arePatternsAnnounced = plain.PATTERN_NAMES in client.steps;
  if (arePatternsAnnounced) await showScoresOnly(client, scores);
  else await showScores(client, scores);
}
