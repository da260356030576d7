import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { closeTable, openTable } from '../../core/state/openTable.ts';
import type { GameConfig } from '../../core/state/tableRecords.ts';
import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import { trackLoad } from '../../engine/clock.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { expectDesk } from '../../table/client/expectDesk.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { c10ttlGameDesk } from './board/c10ttlGameDesk.ts';
import type { c10ttlClient } from './versus/c10ttlClient.ts';

/**
 * The table of the make-ten game replaces none of the windows that all tables share, so there is nothing to do here.
 */
registerClass(`miniGame_Config_${GAME_ID.c10ttl}`)(
  class implements Pick<GameConfig, 'Overload' | 'Reload'> {
    Overload(): void {}
    Reload(): void {}
  },
);

let boardModule: typeof import('./board/board.ts') | null = null;
let versusModule: typeof import('./versus/c10ttlClient.ts') | null = null;

/** Makes the board of the make-ten game available to other modules while its scene is open. */
class c10ttlGameEntrance extends Component {
  desk!: c10ttlGameDesk;

  override start(): void {
    const client = new versusModule!.c10ttlClient(this.desk);
    this.publishBoard(client);
    client.load_game();

    const { isNormal = true, room_id = 0 } = globalData.entergame ?? {};
    const isReturning = !isNormal;
    // The match may end while the board is loading, so check that its desk still responds.
    if (isReturning && !globalData.bfID) expectDesk(this);

    const isInFriendRoom = globalData.bfID > 0;
    if (isReturning || isInFriendRoom) client.returnToTable();
    else this.showStartPage(room_id);
  }

  private publishBoard(gameClient: c10ttlClient): void {
    const { desk } = this;
    globalData.store({ isInThirdGame: true });
    globalData.init_game(GAME_ID.c10ttl);
    openTable({
      gameClient,
      gameCurrMsg: gameClient.messages,
      c10_GameDesk: desk,
      game_tools: {
        get netMode() {
          return desk.game_Data.net_mode;
        },
        set netMode(mode: number) {
          desk.game_Data.net_mode = mode;
        },
      },
    });
  }

  /**
   * Opens the start page, and offers to continue a saved level. If there is none, enters the room that the player has
   * chosen in the hall, if any.
   */
  private showStartPage(roomId: number): void {
    showAndSetUp('c10ttlStart', () => {
      const isLevelOffered = boardModule!.offerSavedLevel(this.desk);
      if (!isLevelOffered && roomId) hub.deskManager.checkAndEnterGameC10ttlByRoomId(roomId);
    });
  }

  override onDestroy(): void {
    if (globalData.c10_GameDesk !== this.desk) return;
    globalData.unload_game();
    closeTable();
    // If another game is set, the data already belongs to the table that the player is going to.
    if (globalData.gameID === GAME_ID.c10ttl) hub.stateRoomManger.clearbfData();
  }
}

app.registerScene(GameScence[GAME_ID.c10ttl]!, {
  prepare: async () => {
    [boardModule, versusModule] = await trackLoad(
      Promise.all([import('./board/board.ts'), import('./versus/c10ttlClient.ts')]),
    );
  },
  fill: (root, canvas) => {
    // Add the desk when it is complete, so that parts aligned to the screen's edges are placed correctly.
    const desk = canvas.add(buildNode(boardModule!.deskLayout, 'GameDesk')).addComponent(boardModule!.c10ttlGameDesk);
    root.addComponent(c10ttlGameEntrance, { desk });
  },
});
