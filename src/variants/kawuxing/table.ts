import { globalData } from '../../core/state/GlobalData.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { defineSteps, extendStep, type Steps, storeInData } from '../../table/client/steps.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { showTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { discardOf } from './changes.ts';
import { kwxData } from './kwxData.ts';
import { plain } from './messages.ts';
import { plainData } from './plainData.ts';
import { type Client, kwxSteps, showWaits, toWait } from './steps.ts';
import { kwxMjSoundBase } from './voice.ts';

/** `id` in `REVEAL_REFUSED` if the hand is worth too little to be revealed yet. */
const WORTH_TOO_LITTLE = 1;

/** The server sends the impossible kongs again after each draw, so the old ones are removed. */
function clearImpossibleKongs({ data }: mjClientBase): void {
  Object.assign(data, { cannotGang_data: [] });
}

function clearSortOrder({ data }: mjClientBase): void {
  Object.assign(data, { handSortType: null });
}

const steps: Steps = defineSteps(plain, {
  ...kwxSteps,
  OPT_FA_PAI: extendStep(kwxSteps[plain.OPT_FA_PAI], clearSortOrder),
  OPT_MO_PAI: extendStep(kwxSteps[plain.OPT_MO_PAI], clearImpossibleKongs),
  OPT_FAPAI_BUHUA: extendStep(kwxSteps[plain.OPT_FAPAI_BUHUA], clearImpossibleKongs),
  AWAITED_TILES: { play: updateWaits, holdSeconds: 0 },
  IMPOSSIBLE_KONGS: storeInData<plainData, MessageOf<typeof plain.IMPOSSIBLE_KONGS>>(({ gang_list }) => ({
    cannotGang_data: gang_list,
  })),
  REVEAL_REFUSED: {
    play: (_client, { siteId, id }) => {
      if (siteId === globalData.mySite && id === WORTH_TOO_LITTLE) showTip('番数不够，不能亮', 2);
    },
    holdSeconds: 0,
  },
  KONG_ORDER: storeInData<plainData, MessageOf<typeof plain.KONG_ORDER>>(({ state }) => ({ isFirstGang: state !== 0 })),
});

function updateWaits(client: Client, { playerList }: MessageOf<typeof plain.AWAITED_TILES>): void {
  const revealedHands = playerList.filter(({ hupaidata }) => hupaidata.length > 0);
  showWaits(
    client,
    revealedHands.map(({ huSite, hupaidata }) => [huSite, hupaidata.map(toWait)]),
  );
}

/** Creates one of the 卡五星 games with everything that they have in common. */
export const kawuxing = (options: MahjongOptions) =>
  mahjongTable({
    data: kwxData,
    voice: kwxMjSoundBase,
    // The coins are shown after all hands have been revealed. After a great win, they also wait for the animation of an
    // opening chest.
    arrivals: defineHandlers(plain, {
      ...queuedScoreHandlers,
      REVEALED_HAND: (client, message) => client.receiveMessage(plain.OPT_CHU_PAI, discardOf(message)),
    }),
    sideWindows: ['uigameshiykwxbupai'],
    calls: { [Opt_Enum_MJ.LIANG_DAO]: { sign: 'liangdao' } },
    tiles: 84,
    // On phones, the player's own winning tiles would cover a long row of badges at the panel on the left.
    places: { 3: { badgesWidth: 170 } },
    ...options,
  });

export default kawuxing({
  messages: plain,
  data: plainData,
  steps,
  replaces: { UiGameOper: 'uigamecjwfkwxoper', uiGameting: 'uigameshiykwxting' },
  details: 'uigamecjwfkwxresult',
  tiles: 126,
});
