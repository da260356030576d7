import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { discardPlace } from '../../table/tiles/places.ts';

export class maipaimjData extends mjDataBase {
  /** A win is being shown. */
  huing = false;
  override hava_dachulztip = false;
  override readonly rowPlaces = { discards: discardPlace(10, 2) };

  /** Who plays alone has the time to see it himself. */
  override get showsWin(): boolean {
    return false;
  }

  override init(): void {
    super.init(1);
    this.huing = false;
  }
}
