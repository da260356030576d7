import { btn } from '../../ui/kit/elements/buttons.ts';

/** The ways on where several hands are played in a row. */
export const roundBtns = {
  'btnReady@': btn('准备', { size: [260, 76], sub: ' ', hidden: true }),
  'btnhuan@': btn('换桌', { color: 'jade', size: [150, 72], hidden: true }),
  'btnNext_Qaun@': btn('再来一轮', { size: [220, 76], hidden: true }),
} as const;
