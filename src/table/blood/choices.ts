import { globalData } from '../../core/state/GlobalData.ts';
import { handOf, tilesWith } from '../board/Board.ts';
import { isPlayingHere, type mjClientBase } from '../client/mjClientBase.ts';
import { requests } from '../protocol/requests.ts';
import type { bloodData } from './bloodData.ts';

const [GIVE, KEEP] = [1, 2];

/**
 * True if the player chooses tiles to exchange and a suit to give up themselves. During auto-play, both are chosen
 * automatically, except in friend rooms.
 */
export const choosesManually = ({ data }: mjClientBase): boolean =>
  isPlayingHere() && (!data.trusteeshipState || globalData.isAmongFriends());

/** Offers tiles with these three values for the exchange, or with an empty list, keeps the hand. */
export function giveTiles(client: mjClientBase, values: readonly number[]): void {
  const data = client.data as bloodData;
  if (data.hasGiven) return;

  data.hasGiven = true;
  const keepsHand = !values.length;
  if (keepsHand) {
    data.hand.picks = null;
    client.sendRequest(requests.HUAN_SAN_Z, { isHuan: KEEP });
  } else {
    // If the hand has several equal tiles of a value to give away, the first ones are taken.
    data.hand.picks = tilesWith(handOf(data.board.seats[globalData.mySite]!), values);
    const [chuPai1, chuPai2, chuPai3] = values;
    client.sendRequest(requests.HUAN_SAN_Z, { isHuan: GIVE, chuPai1, chuPai2, chuPai3 });
  }

  client.align();
}

export function giveUpSuit(client: mjClientBase, dqValue: number): void {
  client.sendRequest(requests.GIVEN_UP_SUIT, { dqValue, dqProcess: 2 });
}
