import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import type { SeatTiles, Tile } from '../../table/board/Board.ts';
import { sortHand } from '../../table/board/order.ts';
import { COMMON_PHRASES } from '../../table/chat/phrases.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { MarkName } from '../../table/tiles/looks.ts';
import { ROW_PLACES } from '../../table/tiles/places.ts';
import { isAsideEnabled, SKIN, type TableKey, WILD } from './layingAside.ts';
import { type kkf, requests } from './messages.ts';
import { showWarning } from './notices.ts';
import { PHRASES } from './phrases.ts';
import { marksOf } from './results.ts';

const isAsideOption = ({ operCode }: Option) => operCode === SKIN || operCode === WILD;

export class kkfData extends withPerHandFields(
  {
    /** The marks of the skin tiles (bonus tiles), by tile value. Players can set these aside like the wild tile. */
    skinMarks: new Map<number, MarkName>(),
    /** The fans (番) of each seat, and the players who are close to the highest possible value of a win. */
    userFanNum: [] as number[],
    pushing: [] as Seat[],
    /**
     * Discards that would cost the player a lot: for their current move, and those that the server has sent in advance
     * for their next move.
     */
    warnings: [] as MessageOf<typeof kkf.COSTLY_DISCARDS>['pai_Arr'],
    nextWarnings: [] as MessageOf<typeof kkf.COSTLY_DISCARDS>['pai_Arr'],
    /** Whether the offered win has the highest possible value, and whether the next one to be offered will have it. */
    haveJinding: false,
    nextIsJinding: false,
    /** Whether everybody is drawing for the last time. */
    hailaoing: false,
    /** The player who won the previous hand with the highest possible value. */
    jinSite: -1 as Seat,
    leavelPais: [] as MessageOf<typeof kkf.WALL_REST>['pai_Arr'],
  },
  mjDataBase,
) {
  readonly key: TableKey = 'kkf';
  override chatDc: mjDataBase['chatDc'] = [COMMON_PHRASES, PHRASES];
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
  // biome-ignore format: a list
  override bigHuType = new Set(['清一色', '碰碰胡', '杠上开花', '抢杠', '将一色', '海底捞', '全求人', '风一色', '金顶']);
  override readonly havePaiShan = true;
  /** The tiles set aside need more room than flowers, because there can be more of them. */
  override readonly rowPlaces = { ...ROW_PLACES, flowers: ROW_PLACES.won };
  /**
   * A player is marked as dangerous if their win would be expensive for all others: together with the fans (番) of each
   * other player, their own fans reach this number.
   */
  protected readonly minDangerousFans: number = 6;

  /** After the last draws, players can't discard, so they get no advice about that. */
  protected override get canChoose(): boolean {
    return !this.hailaoing && super.canChoose;
  }

  /** Places all skin tiles (bonus tiles) together, to the left of the wild tiles. */
  override sortTiles({ hand, givenUpSuit }: SeatTiles): Tile[] {
    const isSkin = ({ value }: Tile) => this.skinMarks.has(value);
    const skins = hand.filter(isSkin);
    const otherTiles = hand.filter((tile) => !isSkin(tile));

    return [...sortHand(otherTiles, this.board.wild, givenUpSuit), ...sortHand(skins, [...this.skinMarks.keys()])];
  }

  override markOf(tile: Tile, isOwn = false): MarkName | null {
    const skinMark = this.worthMarkOf(tile);
    return skinMark ? (this.adviceMarkOf(tile, isOwn) ?? skinMark) : super.markOf(tile, isOwn);
  }

  /**
   * Marks skin tiles (bonus tiles). The mark stays visible next to advice to discard the tile. The advice is also right
   * if the player sets the tile aside instead, because the rest of the hand is then the same.
   */
  override worthMarkOf({ value }: Tile): MarkName | null {
    return this.skinMarks.get(value) ?? null;
  }

  /**
   * If a discard can leave the hand ready, the first tap on a tile only shows which tiles the hand would then wait for.
   * If the hand was already ready before the draw, one tap discards the drawn tile.
   */
  override get playsAtSecondTouch(): boolean {
    if (super.playsAtSecondTouch) return true;
    if (!this.isTing) return false;

    const wasReadyBeforeDraw = !!this.cantingData;
    const drawnValue = this.board.seats[globalData.mySite]?.drawn[0]?.value;
    const isDrawnTileTapped = this.hand.raised?.value === drawnValue;
    return !(wasReadyBeforeDraw && isDrawnTileTapped);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const color = this.isDangerous(seat) ? 'red' : 'gold';
    return {
      sign: seat === this.jinSite ? 'jin' : undefined,
      // The glow is a warning, so it ends when all hands lie open.
      glows: this.isGreatDanger(seat) && !this.areHandsOpen,
      badges: this.skinMarks.size ? [{ words: `${this.fansOf(seat)}番`, color }] : [],
    };
  }

  protected fansOf(seat: Seat): number {
    return this.userFanNum[seat] ?? 0;
  }

  /** Whether a player's win would be expensive for the others, however few fans (番) they have themselves. */
  protected isGreatDanger(seat: Seat): boolean {
    return this.pushing.includes(seat);
  }

  private isDangerous(seat: Seat): boolean {
    return this.isGreatDanger(seat) || this.isDangerousTogether(seat);
  }

  /**
   * Whether a win of this seat would be expensive for every other player, because the fans (番) of both are added up. If
   * one of them is the banker, one fan is added.
   */
  private isDangerousTogether(seat: Seat): boolean {
    const combinedFans = (other: Seat) => {
      const isBankerInvolved = seat === this.currZhuangSite || other === this.currZhuangSite;
      return this.fansOf(seat) + this.fansOf(other) + (isBankerInvolved ? 1 : 0);
    };

    const otherSeats = [...this.board.seats.keys()].filter((other) => other !== seat);
    return otherSeats.every((other) => combinedFans(other) >= this.minDangerousFans);
  }

  private get worth(): Partial<MessageOf<typeof kkf.PIAOFEN>> | null {
    return this.currSuanfen302 as MessageOf<typeof kkf.PIAOFEN> | null;
  }

  /** Returns the text for the fans (番) that have multiplied a player's win. They don't matter for the highest wins. */
  private fansTextOf(seat: Seat): string {
    const { fanshu: fans = 0, hu_name: highestValue } = this.worth?.scoreArr1?.[seat] ?? {};
    const hasMultipliedWin = this.huSites.includes(seat) && !highestValue && fans > 0;
    return hasMultipliedWin ? `${fans}番` : '';
  }

  /**
   * Also names the fans (番), because the settlement covers the badges that show them during the hand, and a payment for
   * seven skin tiles (bonus tiles) or ten kongs, which a player gets even if another player wins.
   */
  override resultWords(seat: Seat) {
    const { patterns, details } = super.resultWords(seat);
    const extraPayment = this.worth?.scoreArr2?.[seat]?.hu_name ?? '';
    return { patterns: [...patterns, this.fansTextOf(seat)], details: [...details, extraPayment] };
  }

  override resultMarks(seat: Seat): readonly string[] {
    return marksOf(this.worth, seat, this.key);
  }

  override buttonNoteOf({ operCode }: Option): string | undefined {
    return this.haveJinding && operCode === Opt_Enum_MJ.OPT_HU ? '金 顶' : undefined;
  }

  /**
   * A tap sets skin and wild tiles aside, unless the player has turned that off. Before a discard that would cost a
   * lot, the player is warned first.
   */
  override choose(tile: Tile, options: readonly Option[]): Option | null | Promise<Option | null> {
    const warningCode = this.warnings.find(({ paiVal }) => paiVal === tile.value)?.code;
    if (!warningCode) return this.chooseMove(tile, options);

    // The player is only warned once in each move.
    this.warnings = [];
    // The server is notified that the player is being warned.
    const client = tableClient(mjClientBase);
    client.sendGameRequest(requests, requests.COSTLY_DISCARD, { pSite: globalData.mySite, code: warningCode });
    return this.warn(warningCode, () => this.chooseMove(tile, options));
  }

  /** Shows the warning. The next tap plays the tile, because the player is only warned once in each move. */
  protected warn(code: number, _chooseMove: () => ReturnType<typeof this.choose>): ReturnType<typeof this.choose> {
    showWarning(code);
    return null;
  }

  private chooseMove(tile: Tile, options: readonly Option[]): ReturnType<typeof this.choose> {
    const asideOption = options.find((option) => isAsideOption(option) && option.paiArr[0]?.paiVal === tile.value);
    if (asideOption && isAsideEnabled(this.key)) return asideOption;

    const otherOptions = options.filter((option) => !isAsideOption(option));
    return super.choose(tile, otherOptions);
  }
}
