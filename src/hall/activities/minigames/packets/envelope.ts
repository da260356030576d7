export interface Receiver {
  uid: number;
  /** In percent form. */
  name: string;
  head: string;
  money: number;
}

export interface EnvelopeData {
  /** What is in it, as long as nobody has opened it. */
  min: number;
  max: number;
  /** The item that it holds. */
  shop_id: number;
  /** Missing until somebody has opened it. */
  receive_detail?: Receiver[];
}

/** Players for whom there is something in an envelope. */
export const SHARES = 4;

export const shareOf = ({ receive_detail = [] }: EnvelopeData, uid: number): Receiver | undefined =>
  receive_detail.find((receiver) => Number(receiver.uid) === uid);

/** Whether the envelope still lies there closed for this player. */
export function isClosed(data: EnvelopeData, uid: number, isGuest: boolean): boolean {
  if (!isGuest) return !data.receive_detail;
  return !shareOf(data, uid) && (data.receive_detail?.length ?? 0) < SHARES;
}

/** Who got the most, once there is somebody to compare him with; -1 for nobody. */
export function luckiest(receivers: readonly Receiver[]): number {
  const most = Math.max(...receivers.map(({ money }) => money));
  return receivers.length > 1 ? receivers.findIndex(({ money }) => money === most) : -1;
}
