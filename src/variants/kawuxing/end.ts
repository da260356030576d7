import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { showScores, showScoresOnly, storeWinnerTexts } from '../../table/client/end.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { isWild } from '../../table/tiles/looks.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { plain } from './messages.ts';
import type { Client } from './steps.ts';

/** Minimum number of doublings for a win to be shown with a chest. */
const MIN_DOUBLINGS = 6;
/** How long the coins and the chest are shown, in seconds. */
const [COINS_TIME, CHEST_TIME] = [2, 7];
/** If this many horses are drawn and none of them hits, all of them count. */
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
  PATTERN_NAMES: extendStep({ play: announceNames, holdSeconds: 3, ackId: plain.PATTERN_NAMES }, closeEffects),
  HAND_RECORD: { play: storeResults, holdSeconds: 0 },
  coinsPaid: {
    ...extendStep({ play: payOut }, closeEffects),
    holdSeconds: (scores: HandScores) => COINS_TIME + (chestOf(scores) ? CHEST_TIME : 0),
  },
});

async function showHorses({ data }: Client, message: MessageOf<typeof plain.HORSES>): Promise<void> {
  const { maima_data: drawnHorses, hufen, maima_site } = message;
  if (!drawnHorses.length) return;
  data.horses = message;
  // Only in game 4126 each hit raises the number of doublings, and `hufen` is the final number.
  const hasNumber = globalData.gameID === 4126;
  const name = hasNumber ? 'uigamefkkwxmaima' : 'uigameshiykwxmaima';
  const form = await hub.uiManager.getUiFrmPromise(name);
  const revealHorses = async (isHit: (hit: number) => boolean, owner?: Seat) => {
    form?.show();
    if (form) form.owner = owner;
    await form?.reveal(
      drawnHorses.map(({ paiVal: value, paiflg: flag, iszhongma }) => ({
        value: data.faceOf({ value, flag }),
        isHit: isHit(iszhongma),
        mark: isWild({ value, flag }, []) ? data.wildMark : undefined,
      })),
    );
  };
  await revealHorses((hit) => hit > 0, maima_site);
  const areAllCounted =
    !hasNumber &&
    drawnHorses.length === ALL_HORSES &&
    hufen === ALL_HORSES &&
    drawnHorses.every(({ iszhongma }) => iszhongma <= 0);
  if (areAllCounted) await revealHorses(() => true);
}

async function announceNames(_client: Client, { huname }: MessageOf<typeof plain.PATTERN_NAMES>): Promise<void> {
  const form = await hub.uiManager.getUiFrmPromise('uigamecjwfkwxbighu');
  form?.show();
  await form?.showHuType({ extradata: huname.join() });
  form?.hide();
}

function storeResults({ data }: Client, results: MessageOf<typeof plain.HAND_RECORD>): void {
  data.results = results;
  const texts = results.playArr.map(({ site: pSite, txt_1, txt_2 }) => ({
    pSite,
    strContent: txt_1 && [txt_1, txt_2].filter(Boolean).join(':'),
  }));
  storeWinnerTexts(data, texts);
}

/**
 * If the player has won with enough doublings for the chest, returns the stake, the doublings and the sum; otherwise
 * null.
 */
function chestOf({ operateinfo = '', base = 0, players }: HandScores) {
  const [factor = 1, doublings = 0] = operateinfo.split('|')[0]!.split(',').map(Number);
  const wonAmount = players.find(({ user_id }) => user_id === globalData.myUid)?.real_score ?? 0;
  return wonAmount > 0 && doublings >= MIN_DOUBLINGS ? { stake: base * factor, doublings, won: wonAmount } : null;
}

async function payOut(client: Client, scores: HandScores): Promise<void> {
  const chest = chestOf(scores);
  if (chest) {
    const form = await hub.uiManager.getUiFrmPromise('uigameshiykwxbaofen');
    form?.show();
    await form?.open({ ...chest, stake: chest.stake / client.data.stakeFactor });
  }
  // Tables without `PATTERN_NAMES` haven't announced the patterns yet.
  await (313 in client.steps ? showScoresOnly : showScores)(client, scores);
}
