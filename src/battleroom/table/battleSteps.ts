import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { showBeside } from '../../table/client/start.ts';
import type { Steps } from '../../table/client/steps.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { offerSteps } from '../offers/offerSteps.ts';
import type { BattleClient } from './BattleClient.ts';
import { crazyChanges } from './crazyHours.ts';
import { showReady } from './ready.ts';

/** Names, heads and coins come with the seats: nobody has to ask the hall for them. */
function seatPlayers(_client: mjClientBase, { players }: Pick<BattleModel, 'players'>): void {
  globalData.deskPlayers = players.map(({ id: uid, gold: score, nick, head }, site) => ({
    uid,
    site,
    score,
    nick,
    head,
  }));
  globalData.mySite = players.findIndex(({ id }) => id === globalData.myUid);
  hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
}

function startHand({ offer, data, gameDesk }: mjClientBase): void {
  offer.close();
  Object.assign(globalData, { deskStateType: 1, pNumMax: globalData.deskPlayers.length });
  data.init(globalData.pNumMax);
  gameDesk.on_init();
  eventMananger.sendEvent(EventName.on_game_desk_init);
  for (const name of ['UiGameMatching', 'uiGamegoldflytip']) hub.uiManager.HideFrm(name);
  showBeside();
}

function endHand({ between }: BattleClient, result: Parameters<BattleClient['between']['ended']>[0]): void {
  between.ended(result);
  between.showDoubleStartLayer();
}

/** Over those of the flowing battle. */
export const battleSteps: Steps<any> = {
  ...offerSteps,
  101: { play: startHand, hold: 0 },
  104: { play: seatPlayers, hold: 0 },
  176: { play: endHand, hold: 0 },
  210: { play: showReady, hold: 0 },
  650: { change: crazyChanges[650], play: ({ gameDesk }: mjClientBase) => gameDesk.exchange(new Set()), hold: 3 },
  652: {},
  653: { change: crazyChanges[653], hold: 1 },
};
