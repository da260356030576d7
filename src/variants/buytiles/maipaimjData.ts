import { hub } from '../../hub.ts';
import { COVERED_FLAG, type Tile } from '../../table/board/Board.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { discardPlace, type TilePose, wallPlaces } from '../../table/tiles/places.ts';
import { MAX_BUYS } from './actions.ts';

/** The wall is a square around the player's discards, with ten stacks of two tiles on each side. */
const WALL = { stacks: 10, z: -0.94, shift: 0 };
const WALL_TILES = 4 * 2 * WALL.stacks;
/** How much nearer to the player the wall is than the middle of the table, so that it doesn't hide the discards. */
const WALL_OFFSET = 0.12;

export class maipaimjData extends mjDataBase {
  /** Whether a win is being shown. */
  huing = false;
  override hava_dachulztip = false;
  override readonly rowPlaces = { discards: discardPlace(10, 2) };
  /** The melds are in front of the wall. */
  readonly ownMelds = { x: 1.15, z: -1.26 };
  private readonly wallTiles = Array.from({ length: WALL_TILES }, (): Tile => ({ value: 0, flag: COVERED_FLAG }));

  /** The wall stays on the table from the end of the deal, and loses one tile each time the player buys one. */
  get commonPlaces(): ReadonlyMap<Tile, TilePose> {
    const isDealt = this.board.wall >= 0;
    if (!isDealt) return new Map();

    const boughtCount = MAX_BUYS - this.board.wall;
    const remainingTiles = this.wallTiles.map((tile, index) => (index < boughtCount ? null : tile));
    const places = wallPlaces(remainingTiles, WALL);
    for (const place of places.values()) place.z -= WALL_OFFSET;
    return places;
  }

  /** Possible wins aren't highlighted, because a player who plays alone has time to notice them. */
  override get highlightsWin(): boolean {
    return false;
  }

  /** Returns the multiplier for the button that declares a win. */
  override buttonNoteOf({ operCode }: Option): string | undefined {
    return operCode === Opt_Enum_MJ.OPT_HU ? `${hub.maipaiLogic.getAllHuTimes()}倍` : undefined;
  }

  override init(): void {
    super.init(1);
    this.huing = false;
  }
}
