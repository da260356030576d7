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
import { type Client, countedWaits, kwxSteps, showWaits } from './steps.ts';
import { kwxMjSoundBase } from './voice.ts';

/** Id of a tip in `REVEAL_REFUSED`: the hand is worth too little to be revealed yet. */
const TOO_LITTLE_TIP = 1;

/** The server sends the impossible kongs again after each draw, so the old ones are removed. */
const clearRefusedKongs = ({ data }: mjClientBase) => void Object.assign(data, { cannotGang_data: [] });

const steps: Steps = defineSteps(plain, {
  ...kwxSteps,
  OPT_FA_PAI: extendStep(kwxSteps[plain.OPT_FA_PAI], ({ data }) => Object.assign(data, { handSortType: null })),
  OPT_MO_PAI: extendStep(kwxSteps[plain.OPT_MO_PAI], clearRefusedKongs),
  OPT_FAPAI_BUHUA: extendStep(kwxSteps[plain.OPT_FAPAI_BUHUA], clearRefusedKongs),
  AWAITED_TILES: {
    play: (client: Client, { playerList }) =>
      showWaits(
        client,
        playerList
          .filter(({ hupaidata }) => hupaidata.length)
          .map(({ huSite, hupaidata }) => [huSite, countedWaits(hupaidata)]),
      ),
    holdSeconds: 0,
  },
  IMPOSSIBLE_KONGS: storeInData<plainData, MessageOf<typeof plain.IMPOSSIBLE_KONGS>>(({ gang_list }) => ({
    cannotGang_data: gang_list,
  })),
  REVEAL_REFUSED: {
    play: (_client, { siteId, id }) => {
      if (siteId === globalData.mySite && id === TOO_LITTLE_TIP) showTip('番数不够，不能亮', 2);
    },
    holdSeconds: 0,
  },
  KONG_ORDER: storeInData<plainData, MessageOf<typeof plain.KONG_ORDER>>(({ state }) => ({ isFirstGang: state !== 0 })),
});

export const kawuxing = (options: MahjongOptions) =>
  mahjongTable({
    data: kwxData,
    voice: kwxMjSoundBase,
    // The coins are paid after all hands have been revealed, and after the chest.
    arrivals: defineHandlers(plain, {
      ...queuedScoreHandlers,
      REVEALED_HAND: (client, message) => client.receiveMessage(plain.OPT_CHU_PAI, discardOf(message)),
    }),
    sideWindows: ['uigameshiykwxbupai'],
    calls: { [Opt_Enum_MJ.LIANG_DAO]: { sign: 'liangdao' } },
    tiles: 84,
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
