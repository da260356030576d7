import { type Class, nameOfClass } from '../../engine/registry.ts';
import { newTable, state } from './state.ts';

/** The table that was closed last. Animations that are still running then go on with its data. */
let closedTable: Partial<ReturnType<typeof newTable>> = {};

/** Sets the objects that play the table whose scene has opened. */
export function openTable(objects: Partial<ReturnType<typeof newTable>>): void {
  Object.assign(state, newTable(), objects);
}

/** The table's scene was removed. */
export function closeTable(): void {
  const { gameData, gameClient } = state;
  closedTable = { gameData, gameClient };
  Object.assign(state, newTable());
}

/** Returns the data of the open table. Throws an error if it isn't of this class, or if no table was open. */
export const tableData = <Data extends object>(type: Class<Data>): Data =>
  ensureType(state.gameData ?? closedTable.gameData, type);

/** Returns null if no table is open, or one whose data isn't of this class. */
export const tableDataOrNull = <Data extends object>(type: Class<Data>): Data | null =>
  state.gameData instanceof type ? state.gameData : null;

/** Returns the client of the open table. Throws an error if it isn't of this class, or if no table was open. */
export const tableClient = <Client extends object>(type: Class<Client>): Client =>
  ensureType(state.gameClient ?? closedTable.gameClient, type);

/** Returns null if no table is open, or one whose client isn't of this class. */
export const tableClientOrNull = <Client extends object>(type: Class<Client>): Client | null =>
  state.gameClient instanceof type ? state.gameClient : null;

/** Returns `found` if it is of this class. Otherwise throws an error that says which table is open. */
function ensureType<T extends object>(found: object | null | undefined, type: Class<T>): T {
  if (found instanceof type) return found;

  const expectation = `expected a table with ${nameOfClass(type)}`;
  if (!found) throw new Error(`${expectation}, but no table is open`);

  // Release builds shorten the names of classes, so the error contains the game's id, too.
  const foundName = nameOfClass(found.constructor as Class);
  throw new Error(`${expectation}, but ${foundName} is open (game ${state.gameID})`);
}
