import type { Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { hub } from '../../hub.ts';
import { handOf } from '../board/Board.ts';
import type { mjClientBase } from './mjClientBase.ts';

const TEST_MESSAGE_ID = 517;

const KEY_ACTIONS: Record<string, ((client: mjClientBase) => void) | undefined> = {
  /** Shows two wild tiles and turns all hands face up, to test how that looks. */
  p: ({ board, gameDesk }) => {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.show_laizi([1, 2]);
    for (const [site, seat] of board.seats.entries()) {
      for (const tile of handOf(seat)) tile.facing = 'up';
      gameDesk.layDown(site);
    }
  },
  /** Sends an empty test message to the desk. */
  z: (client) => {
    client.acknowledge(TEST_MESSAGE_ID);
    hub.UiToast.showToast('已发送~');
  },
  ...(import.meta.env?.MODE !== 'production' && {
    /** Opens or closes the test tool that sets which tile is drawn next. A release doesn't contain it. */
    d: () => {
      if (hub.uiManager.getUIVisible('SimpleGM')) hub.uiManager.HideFrm('SimpleGM');
      else hub.uiManager.getUiFrm('SimpleGM', (form) => form.show());
    },
  }),
};

/**
 * Keyboard shortcuts at a table, in debug builds. The shortcut for signing in again isn't listed here, because it works
 * everywhere.
 */
export const listenTableKeys = (client: mjClientBase): Stop =>
  keys.typed.on((key) => KEY_ACTIONS[key.toLowerCase()]?.(client));
