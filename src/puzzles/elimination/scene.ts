/*
 * Registers the tile-matching scene and loads the board code only when that scene is prepared.
 * `prepare` has to finish before `fill`, which builds the desk from the loaded module and hands it
 * to the entrance component. On start, that component opens a table with its `client` and then
 * shows the start window.
 */
import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { closeTable, openTable } from '../../core/state/openTable.ts';
import type { TableClient } from '../../core/state/tableRecords.ts';
import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import { trackLoad } from '../../engine/clock.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { gameDesk_mjxxl } from './board/gameDesk_mjxxl.ts';

/**
 * Null until `prepare` has loaded the board; the `!` assertions below rely on that order.
 */
let boardModule: typeof import('./board/desk.ts') | null = null;

/** Makes the component that runs the tile-matching game available to other modules while its scene is open. */
class mjxxlGameEntrance extends Component {
  gameDesk!: gameDesk_mjxxl;
  private readonly client = {
    gameDesk: null as gameDesk_mjxxl | null,
    load_game: () => {
      this.client.gameDesk = this.gameDesk;
    },
    unload_game: () => {
      this.client.gameDesk = null;
    },
  };

  override start(): void {
    globalData.init_game(GAME_ID.mjxxl);
    openTable({ gameClient: this.client as object as TableClient });
    globalData.load_game();
    showAndSetUp('mjxxlStart', () => boardModule!.offerSavedGame(this.gameDesk));
  }

  override onDestroy(): void {
    // If another client has taken over the global state by now, unloading and closing the table
    // would hit that client's game.
    if (globalData.gameClient !== (this.client as object)) return;
    globalData.unload_game();
    closeTable();
  }
}

app.registerScene(GameScence[GAME_ID.mjxxl]!, {
  prepare: async () => {
    boardModule = await trackLoad(import('./board/desk.ts'));
  },
  fill: (root, canvas) => {
    const gameDesk = buildNode(boardModule!.deskLayout, 'GameDesk', canvas).addComponent(boardModule!.gameDesk_mjxxl);
    root.addComponent(mjxxlGameEntrance, { gameDesk });
  },
});
