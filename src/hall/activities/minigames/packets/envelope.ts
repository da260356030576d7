export interface Receiver {
  uid: number;
  /** The player's name, percent-encoded; `unescapeText` decodes it. */
  name: string;
  head: string;
  money: number;
}

export interface EnvelopeData {
  /** The lowest and the highest amount that a player can get from the envelope. */
  min: number;
  max: number;
  /** The id of the item in the envelope. */
  shop_id: number;
  /** The players who got something from the envelope. Absent until somebody has opened it. */
  receive_detail?: Receiver[];
}

/** How many players can get something from an envelope. */
export const MAX_RECEIVERS = 4;

export const receivedShare = ({ receive_detail = [] }: EnvelopeData, uid: number): Receiver | undefined =>
  receive_detail.find((receiver) => Number(receiver.uid) === uid);

/**
 * Whether the player sees a closed envelope. A friend's envelope stays closed until the player has opened it or nothing
 * is left in it.
 */
export function isClosed(data: EnvelopeData, uid: number, isGuest: boolean): boolean {
  if (!isGuest) return !data.receive_detail;
  return !receivedShare(data, uid) && (data.receive_detail?.length ?? 0) < MAX_RECEIVERS;
}

/** Returns the index of the player who got the most, or -1 if there is nobody to compare them with. */
export function luckiestIndex(receivers: readonly Receiver[]): number {
  if (receivers.length < 2) return -1;
  const highestAmount = Math.max(...receivers.map(({ money }) => money));
  return receivers.findIndex(({ money }) => money === highestAmount);
}
