import { inHand, type Turn } from '../../cards/board/CardBoard.ts';
import type { CardClient } from '../../cards/client/CardClient.ts';
import type { CardId } from '../../cards/rules/cardIds.ts';
import { CardDesk, type HandView } from '../../cards/view/CardDesk.ts';
import type { SeatArea } from '../../cards/view/SeatArea.ts';
import { app } from '../../engine/app.ts';
import { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';
import { Camera } from '../../engine/space/Camera.ts';
import type { Tile } from '../../table/board/Board.ts';
import type { Compass } from '../../table/desk/Compass.ts';
import { DeskDress } from '../../table/desk/DeskDress.ts';
import { addCameras, addCompass } from '../../table/desk/fillDesk.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { View } from '../../table/protocol/seats.ts';
import { type Motion, TilePictures } from '../../table/tiles/TilePictures.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';
import { TileHand } from './TileHand.ts';
import { TileSeat } from './TileSeat.ts';
import { isFlower } from './tileGame.ts';
import { type Laid, otherPlaces, ownPlaces, playPlaces } from './tilePlaces.ts';

const CLOSE_UP: Motion = { seconds: 0.12 };
/** So many tiles go to the partner. */
const GIVEN = 3;

/** The picture of a card table with tiles: the desk of the mahjong tables below, what is said and pressed above it. */
@named('TileTable')
export class TileTable extends CardDesk {
  private desk!: Node;
  private pictures!: TilePictures;
  private readonly shown = new Map<string, Tile>();
  private dress!: DeskDress;
  private undress = () => {};
  private compass!: Compass;
  private turn: Turn | null = null;

  override open(client: CardClient): void {
    super.open(client);
    const { hand } = this;
    const meant = hand.choose!;
    hand.choose = (dragged) => {
      const turned = [...hand.raised].filter((id) => !dragged.includes(id));
      turned.push(...dragged.filter((id) => !hand.raised.has(id)));
      // Of tiles to give away the oldest choice makes room.
      if (client.board.turn?.kind === 'give') return new Set(turned.slice(-GIVEN));
      // Only a first drag means a pattern.
      return hand.raised.size ? new Set(turned) : meant(dragged);
    };
  }

  protected override makeGround(): Node {
    this.desk = app.scene.root.add(new Node('desk'));
    addCameras(this.desk);
    this.compass = addCompass(this.desk);
    this.dress = new DeskDress(this.desk);
    this.undress = this.dress.wake();
    this.pictures = new TilePictures(this.desk.add(new Node('tiles')));
    // What shakes with a bomb.
    return make(screen({}), 'ground', this.node);
  }

  protected override makeSeat(view: View): SeatArea {
    return new TileSeat(this.node, view);
  }

  protected override makeHand(): HandView {
    const camera = this.desk.child('Hand Camera')!.component(Camera)!;
    const idOf = (tile: Tile): CardId | undefined => {
      for (const [key, other] of this.shown) if (other === tile && key.startsWith('own')) return Number(key.slice(3));
      return undefined;
    };
    return new TileHand({ camera, pictures: this.pictures, idOf, lay: () => this.layTiles() });
  }

  override onDestroy(): void {
    this.undress();
    super.onDestroy();
  }

  exchange_to_desk(uid: number): void {
    this.dress.wear(uid);
  }

  override align(): void {
    super.align();
    this.layTiles();
    const { turn } = this.client.board;
    if (turn === this.turn) return;
    this.turn = turn;
    this.compass.showTurn(turn ? mjTools.site_2_index(turn.seat) : -1);
    if (turn) this.compass.startTimer(this.client.secondsFor(turn));
    else this.compass.stopTimer();
  }

  private layTiles(): void {
    const { board, game } = this.client;
    const hand = this.hand as TileHand;
    const laid: Laid[] = [];
    for (const [site, seat] of board.seats.entries()) {
      const view = mjTools.site_2_index(site);
      if (view < 0) continue;
      if (site === board.own) {
        const ids = inHand(game, board, seat.cards);
        laid.push(...ownPlaces(ids, new Set(ids.filter((id) => hand.isRaised(id))), hand.faces));
      } else if (!seat.isOpen || board.isOver) laid.push(...otherPlaces(view, seat, board.isOver));
      if (seat.played) laid.push(...playPlaces(view, seat.played.cards));
    }
    const places = new Map(laid.map(({ key, face, place }) => [this.tileFor(key, face), place]));
    const look = (tile: Tile) => ({ tint: '#ffffff', mark: isFlower(tile.value) ? ('lai' as const) : null });
    this.pictures.align(places, look, () => CLOSE_UP);
  }

  private tileFor(key: string, value: number): Tile {
    const tile = this.shown.get(key) ?? { value, flag: 0 };
    tile.value = value;
    this.shown.set(key, tile);
    return tile;
  }
}
