import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { hub } from '../../hub.ts';
import { restoreDesk } from '../../services/rooms/matching.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';

/** In a room of the divine beasts nobody is matched: each hand of the run is asked for. */
export class BeastClient extends mjClientBase {
  override enterGoldGame(): void {
    this.gameDesk.playEnterDeskAni(() => {
      hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
      this.startGame();
    });
  }

  override startGame(): void {
    eventMananger.sendEvent(EventName.gold_match_game);
    void this.askForHand();
  }

  private async askForHand(): Promise<void> {
    const reply = await hub.shenshouService.shensCreate(globalData.entergame?.room_id ?? 0);
    if (reply?.ret === 1) {
      globalData.deskID = reply.desk_id;
      return;
    }
    if (!reply) {
      // The hand may have begun: this login leads to it, or the next one.
      if (globalData.loginState) restoreDesk();
      return;
    }
    showErrorCode(reply.err_id);
    void hub.scenceManager.enter_hall();
  }
}
