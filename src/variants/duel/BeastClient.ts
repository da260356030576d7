import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { showRulesOnce } from '../../table/client/coinRoom.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { showForm } from '../../ui/forms/showForm.ts';

const TABLE_MUSIC = 'bg_game_2';
/** How long after the player returns to the app the music restarts, in milliseconds. */
const RESUME_DELAY = 200;

/**
 * Client for divine-beast rooms, which have no matchmaking: each hand of a run (a series of hands for one treasure) is
 * requested from the server.
 */
export class BeastClient extends mjClientBase {
  private stopListeners: Stop = () => {};

  /** Starts the music, and restarts it whenever the player returns to the app. */
  override load_game(): void {
    super.load_game();

    const playMusic = () => hub.AudioHelper.Self?.playBGM(TABLE_MUSIC);
    playMusic();

    const updateHandNumber = () => void this.showHandNumber();
    this.stopListeners = combineStops(
      app.shown.on(() => void clock.after(RESUME_DELAY, playMusic)),
      eventMananger.AddListener(EventName.on_game_desk_init, updateHandNumber),
      eventMananger.AddListener(EventName.ON_GAME_RECONNECT, updateHandNumber),
    );
  }

  override unload_game(): void {
    this.stopListeners();
    super.unload_game();
  }

  /** Shows which hand of the run (a series of hands) is being played, next to the room's name. */
  private async showHandNumber(): Promise<void> {
    const rooms = await hub.shenshouService.getShenshouRoomList();
    const run = rooms?.data[globalData.goldSiteID];
    const { room } = this.data;
    if (!run || !room || globalData.gameClient !== this) return;

    // Once the hand is over, `ju` may already count it.
    if (globalData.deskStateType !== DeskState.playing) return;

    room.special = `第${Math.min(run.ju + 1, run.ju_limit)}/${run.ju_limit}局`;
    eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo);
  }

  override enterGoldGame(): void {
    void this.resumeRun();
  }

  /**
   * If the player has already begun a run (a series of hands), asks whether to continue it. Otherwise seats the player.
   */
  private async resumeRun(): Promise<void> {
    const rooms = await hub.shenshouService.getShenshouRoomList();
    if (globalData.gameClient !== this) return;

    const run = rooms?.data[globalData.goldSiteID];
    if (!run?.ju) return this.sitDown();

    // The treasure window usually opens with the message after a hand. That message has separate fields for the prices
    // of the treasure, which are a list here, and calls the winnings `total_score`.
    const [single_type, single_cost, multi_n, multi_cost] = run.recv_type;
    const state = { ...run, total_score: run.win_score, single_type, single_cost, multi_n, multi_cost };
    showForm('uiGameshennbzdiss', state, true);
  }

  /** Seats the player and begins a hand. Before the player's first hand, the rules are shown. */
  sitDown(): void {
    this.gameDesk.playEnterDeskAni(() => {
      showForm('UiGameUser');
      showRulesOnce(() => this.startGame());
    });
  }

  override startGame(): void {
    globalData.startSearch();
    eventMananger.sendEvent(EventName.gold_match_game);
    hub.uiManager.getUiFrm('UiGameMain', (form) => {
      form.on_init();
      void form.set_menuVisible(false);
    });
    void this.requestHand();
  }

  private async requestHand(): Promise<void> {
    const response = await hub.shenshouService.shensCreate(globalData.entergame?.room_id ?? 0);
    if (!response) {
      // The server may have started the hand although its response got lost. Logging in again takes the player to that
      // hand.
      if (globalData.loginState) signInAgain();
      return;
    }

    if (successOrNull(response)) globalData.sitDown(response.desk_id);
    else void hub.scenceManager.enter_hall(() => successOrShowRefusal(response));
  }
}
