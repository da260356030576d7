import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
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
  /** Logs what the table is doing and waiting for, to find out why it stands still. */
  t: (client) => log.info(describeState(client)),
  /** Sends an empty test message to the desk. */
  z: (client) => {
    client.acknowledge(TEST_MESSAGE_ID);
    hub.UiToast.showToast('已发送~');
  },
  ...(import.meta.env?.MODE !== 'production' && {
    /** Opens or closes the test tool that sets which tile is drawn next. A release doesn't contain it. */
    d: () => {
      if (hub.uiManager.getUIVisible('SimpleGM')) hub.uiManager.HideFrm('SimpleGM');
      else showForm('SimpleGM');
    },
  }),
};

function describeState({ queue, offer, isTableRequested }: mjClientBase): string {
  const { currentId, length } = queue;
  const { messages } = globalData.getMjconfig()!.table!;

  let awaited = 'the next message';
  if (currentId !== null) awaited = `the end of the step ${messages.nameOf(currentId)} (${currentId})`;
  else if (isTableRequested) awaited = 'the whole table';
  else if (offer.isOpen) awaited = "the player's move";

  return `The table is waiting for ${awaited}. Messages in its queue: ${length}.`;
}

/**
 * Keyboard shortcuts at a table, in debug builds. The shortcut for signing in again isn't listed here, because it works
 * everywhere.
 */
export const listenTableKeys = (client: mjClientBase): Stop =>
  keys.typed.on((key) => KEY_ACTIONS[key.toLowerCase()]?.(client));
