import { btn } from '../../ui/kit/elements/buttons.ts';

/** Buttons of the settlement in rooms where several hands are played in a row: ready, another desk, another series. */
export const roundBtns = {
  'btnReady@': btn('准备', { at: [336, 0], size: [210, 66], sub: ' ', hidden: true }),
  'btnhuan@': btn('换桌', { at: [-78, 0], size: [150, 66], color: 'jade', hidden: true }),
  'btnNext_Qaun@': btn('再来一轮', { at: [336, 0], size: [210, 66], hidden: true }),
} as const;
