import { BaoPeiCardHelper } from './BaoPeiCardHelper.ts';
import { DoubleCardHelper } from './DoubleCardHelper.ts';
import { deskManager } from './deskManager.ts';
import { deskService } from './deskService.ts';
import { shenshouService } from './shenshouService.ts';

/** Creates the services and managers for coin rooms. */
export const createRooms = () => ({
  deskService,
  shenshouService,
  deskManager,
  doubleCardHelper: new DoubleCardHelper(),
  baoPeiCardHelper: new BaoPeiCardHelper(),
});
