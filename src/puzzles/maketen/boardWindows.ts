import { LAYER } from '../../ui/forms/UI_CONFIG.ts';

const { table, window } = LAYER;

/** Windows that belong to a running game or its result. They close when the board is cleared for the next game. */
export const BOARD_WINDOWS = {
  c10ttlCTowerCondition: { layer: table, showMask: false },
  c10ttlDoubleHit: { layer: table, showMask: false },
  c10ttlLive: { layer: table, showMask: false },
  c10ttlUser: { layer: table, showMask: false },
  c10ttlExchangeAni: { layer: table + 1, showMask: false },
  c10ttlGoldRemoveAni: { layer: table + 1, showMask: false },
  c10ttlOpening: { layer: table + 1, showMask: false },
  c10ttlRemoveAni: { layer: table + 1, showMask: false },
  c10ttlTips: { layer: table + 2, showMask: false },
  c10ttlDiss: { layer: window - 1 },
  c10ttlCTowerDiss: { layer: window - 1 },
  c10ttlGoldDiss: { layer: window - 1, isResult: true },
  c10ttlSetting: { layer: window + 1 },
};
