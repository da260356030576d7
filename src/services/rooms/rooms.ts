import { BaoPeiCardHelper } from './BaoPeiCardHelper.ts';
import { DoubleCardHelper } from './DoubleCardHelper.ts';
import { deskManager } from './deskManager.ts';
import { deskService } from './deskService.ts';
import { shenshouService } from './shenshouService.ts';

/** The single instances about coin rooms, in the order in which those that listen are to be woken. */
export const createRooms = () => ({
  deskService,
  shenshouService,
  deskManager,
  doubleCardHelper: new DoubleCardHelper(),
  baoPeiCardHelper: new BaoPeiCardHelper(),
});
