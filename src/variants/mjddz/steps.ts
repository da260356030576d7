import * as changes from '../../cards/board/changes.ts';
import type { CardSteps } from '../../cards/client/CardClient.ts';
import { cardSteps } from '../../cards/client/steps.ts';
import { playEffect, playVoice, XingPai_SoundStr } from '../../cards/client/voices.ts';
import { pokerHandType as t } from '../../cards/rules/patterns.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { shareDesk } from '../../table/client/sharedDesk.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import {
  askForHou,
  askToGive,
  callHou,
  count,
  exchange,
  hearChoice,
  layOpen,
  type Message,
  multiply,
  refresh,
  refuseHou,
  restoreMore,
  setPlace,
  type TileBoard,
  withOwnPart,
} from './TileBoard.ts';
import type { TileTable } from './TileTable.ts';
import { tileGame } from './tileGame.ts';

export const DEALING = 3.3;

/** A single tile is called by its name, a pair by none. */
function speak(site: number, follows: boolean, code: number, face: number): void {
  if (code === t._1_0) void (globalData.gameSound as MjSoundBase).playOper(site, Opt_Enum_MJ.OPT_CHU_PAI, face);
  else if (code !== t._2_0) playVoice(globalData.mySite, XingPai_SoundStr(follows, code, face));
}

const common = cardSteps(tileGame, DEALING, speak);

/** What Dou-Di-Zhu on tiles does otherwise. */
export const tileSteps: CardSteps = {
  ...common,
  101: { ...common[101], change: withOwnPart(changes.clear) },
  503: { ...common[503], change: withOwnPart(common[503]!.change!) },
  104: {
    ...common[104],
    play: async (client, message) => {
      await common[104]!.play!(client, message);
      shareDesk(client as unknown as { gameDesk: TileTable });
    },
  },
  114: {
    change: (board, message: Message<114>) => {
      changes.giveTurn(board, message);
      (board as TileBoard).mayOpen = message.isMing === 1;
    },
  },
  258: common[211],
  300: { change: multiply, play: ({ gameDesk }, _message: Message<300>) => gameDesk.showTimes(0) },
  302: { change: restoreMore },
  303: { change: askForHou },
  304: { change: callHou, play: (_client, { con }: Message<304>) => con === 0 && playEffect('effect_dizhu') },
  305: { change: askToGive },
  306: { change: exchange, ack: 306, ackAfter: 1.5 },
  309: { ack: 309, ackAfter: 1 },
  310: { change: hearChoice },
  312: { change: setPlace },
  315: { change: refresh },
  318: { change: layOpen },
  323: { change: refuseHou },
  330: { change: count },
  501: { ...common[501], ack: 501, ackAfter: 3 },
  502: {},
};
