import type { mjClientBase } from '../client/mjClientBase.ts';
import type { bloodData } from './bloodData.ts';

/** Gives three tiles away. They stay raised until they travel. */
export function giveTiles(client: mjClientBase, values: readonly number[]): void {
  const data = client.data as bloodData;
  if (data.hasGiven) return;
  data.hasGiven = true;
  const [chuPai1, chuPai2, chuPai3] = values;
  client.sendRequest(303, { isHuan: 1, chuPai1, chuPai2, chuPai3 });
}

export function giveUpSuit(client: mjClientBase, dqValue: number): void {
  client.sendRequest(315, { dqValue, dqProcess: 2 });
}
