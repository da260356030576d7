import { globalData } from '../../core/state/GlobalData.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import { ReadyList } from '../../table/families/readyList.ts';
import type { kwxData } from './kwxData.ts';

/** What a discard leaves the hand waiting for depends on the triplets that stay covered. */
export class KwxReadyList extends ReadyList {
  protected override waitsWithout(value: number): ReadyOption | null {
    return (globalData.gameData as kwxData).waitsWithout(value);
  }
}
