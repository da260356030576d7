import { state } from './state.ts';

/** What the client learns about the device and its connection, and which part of the client is open. */

/** The network delay that is shown without a connection, in milliseconds. */
const DELAY_WHEN_OFFLINE = 640;

type DeviceData = Pick<
  typeof state,
  | 'START_INFO'
  | 'ip_info'
  | 'netType'
  | 'netDelayTime'
  | 'isSummonOpened'
  | 'exchangeCodeActived'
  | 'packLoaded'
  | 'isLoadGameScence'
  | 'isInThirdGame'
>;

export function storeDevice(data: Partial<DeviceData>): void {
  Object.assign(state, data);
}

export function connect(): void {
  state.netState = true;
}

export function disconnect(): void {
  state.netState = false;
  state.netDelayTime = DELAY_WHEN_OFFLINE;
}
