import { globalData } from '../../core/state/GlobalData.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { extendStep, type Steps, storeInData } from '../../table/client/steps.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { showTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { discardOf } from './changes.ts';
import { kwxData } from './kwxData.ts';
import { plain } from './messages.ts';
import { plainData } from './plainData.ts';
import { countedWaits, kwxSteps, showWaits } from './steps.ts';
import { kwxMjSoundBase } from './voice.ts';

type Message<Id> = MessageOf<typeof plain, Id>;

/** Id of a tip in message 317: the hand is worth too little to be revealed yet. */
const TOO_LITTLE_TIP = 1;

/** The server sends the impossible kongs again after each draw, so the old ones are removed. */
const clearRefusedKongs = ({ data }: mjClientBase) => void Object.assign(data, { cannotGang_data: [] });

const steps: Steps = {
  ...kwxSteps,
  110: extendStep(kwxSteps[110], ({ data }) => Object.assign(data, { handSortType: null })),
  111: extendStep(kwxSteps[111], clearRefusedKongs),
  315: extendStep(kwxSteps[315], clearRefusedKongs),
  314: {
    play: (client, { playerList }: Message<314>) =>
      showWaits(
        client,
        playerList
          .filter(({ hupaidata }) => hupaidata.length)
          .map(({ huSite, hupaidata }) => [huSite, countedWaits(hupaidata)]),
      ),
    holdSeconds: 0,
  },
  316: storeInData<plainData, Message<316>>(({ gang_list }) => ({ cannotGang_data: gang_list })),
  317: {
    play: (_client, { siteId, id }: Message<317>) => {
      if (siteId === globalData.mySite && id === TOO_LITTLE_TIP) showTip('番数不够，不能亮', 2);
    },
    holdSeconds: 0,
  },
  318: storeInData<plainData, Message<318>>(({ state }) => ({ isFirstGang: state !== 0 })),
};

export const kawuxing = (options: MahjongOptions) =>
  mahjongTable({
    data: kwxData,
    voice: kwxMjSoundBase,
    // The coins are paid after all hands have been revealed, and after the chest.
    arrivals: { ...queuedScoreHandlers, 263: (client, message) => client.receiveMessage(200, discardOf(message)) },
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
