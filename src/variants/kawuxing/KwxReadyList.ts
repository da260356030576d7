import { tableData } from '../../core/state/openTable.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import { ReadyList, type ReadyOptions } from '../../table/families/readyList.ts';
import { kwxData } from './kwxData.ts';

const getData = () => tableData(kwxData);

/**
 * Lists the tiles that the hand waits for. After a discard, they also depend on which triplets the player keeps face
 * down.
 */
export class KwxReadyList extends ReadyList {
  protected override readonly options: ReadyOptions = {
    sortTiles: (tiles) => getData().sortLikeHand(tiles.toReversed().map((tile) => ({ ...tile, value: tile.paiVal }))),
  };

  protected override waitsWithout(value: number): ReadyOption | null {
    return getData().waitsWithout(value);
  }
}
