import { hub } from '../../hub.ts';
import type { Steps } from '../../table/client/steps.ts';
import { type MahjongOptions, mahjong } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { kwxData } from './kwxData.ts';
import { plain } from './messages.ts';
import { kwxSteps, showWaits } from './steps.ts';

type Message<Id> = MessageOf<typeof plain, Id>;

const steps: Steps = {
  ...kwxSteps,
  314: {
    play: (client, { playerList }: Message<314>) =>
      showWaits(
        client,
        playerList.map(({ huSite, hupaidata }) => [
          huSite,
          hupaidata.map(({ paiVal, bei }) => ({ value: paiVal, note: `${bei}倍` })),
        ]),
      ),
    hold: 0,
  },
  // Kongs that the shown hand has to leave out aren't offered at all.
  316: {},
  317: { play: () => hub.UiToast.showToast('番数不够，不能亮'), hold: 0 },
  318: {},
};

export const kawuxing = (options: MahjongOptions) =>
  mahjong({
    data: kwxData,
    // The coins change hands when all hands lie, and after the chest.
    arrivals: { [Opt_Enum_MJ.Gold_Score]: () => false },
    beside: ['uigameshiykwxbupai'],
    ...options,
  });

export default kawuxing({
  messages: plain,
  steps,
  replaces: { UiGameOper: 'uigamecjwfkwxoper' },
  details: 'uigamecjwfkwxresult',
});
