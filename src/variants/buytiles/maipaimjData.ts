import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { discardPlace } from '../../table/tiles/places.ts';

export class maipaimjData extends mjDataBase {
  /** Whether a win is being shown. */
  huing = false;
  override hava_dachulztip = false;
  override readonly rowPlaces = { discards: discardPlace(10, 2) };

  /** Possible wins aren't highlighted, because a player who plays alone has time to notice them. */
  override get highlightsWin(): boolean {
    return false;
  }

  override init(): void {
    super.init(1);
    this.huing = false;
  }
}
