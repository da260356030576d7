import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { balanceIn, roomRow, roomToEnter, usesCoins } from '../../services/rooms/roomRows.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';

/**
 * Clears the table and moves to another room. There, the player can choose again whether to double the hand, except in
 * rooms that aren't played for coins, which start at once.
 */
export function toNextsessions(room: number): void {
  const row = roomRow(room);
  if (!row) return;

  eventMananger.sendEvent(EventName.gold_re_start_match);
  eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo, [room]);

  // A player who changes rooms during a hand no longer takes part in it: they may leave, and a reconnect doesn't take
  // them back to it.
  globalData.enterCoinRoom(room);
  globalData.chooseRoom(roomToEnter(row));
  globalData.sitOut();

  showAndSetUp('UiGameMain', (form) => form.setBtnMeunVisible(true));

  showAndSetUp('UiGameUser', (form) => form.showMyInitInfo(balanceIn(room)));

  showAndSetUp('uigameDoubleStart', (form) => {
    if (!usesCoins(room)) form.onClickStart();
    else form.setData(room);
  });

  showJackpot((form) => form.initLayer());
}
