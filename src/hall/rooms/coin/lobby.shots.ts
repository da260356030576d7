/*
 * Brings up the hall and then one coin window in a chosen state. Each shot awaits the hall, then
 * the form, and only then calls `show` on it.
 */
import { D } from '../../../core/config/D.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';

/**
 * Takes the first argument of a `systemUI` row, so the shot uses the configured parameters.
 */
const parametersOf = (id: number) => (D.systemUI[id] as { args: object[] }).args[0]!;

export const shots = {
  collection: async () => {
    await enterHall();
    const form = await hub.uiManager.getUiFrmPromise('UiGoldCollection');
    form!.show(parametersOf(1));
  },
  /** The first visit to a game's lobby. */
  lobbyFirst: async () => {
    await enterHall();
    const form = await hub.uiManager.getUiFrmPromise('UiGoldMain');
    form!.show(parametersOf(401));
  },
  lobby: async () => {
    await enterHall();
    const lobby = await hub.uiManager.getUiFrmPromise('UiGoldMain');
    lobby!.show({ rule_ids: [403, 401], left_active: true });
  },
};
