import { app } from '../../../engine/app.ts';
import type { Vec2 } from '../../../engine/math.ts';
import { Node } from '../../../engine/Node.ts';
import type { Camera } from '../../../engine/space/Camera.ts';
import { type Board, emptyBoard, type SeatTiles, type Tile } from '../../../table/board/Board.ts';
import { emptyHandState } from '../../../table/board/HandState.ts';
import { tiles } from '../../../table/board/notation.ts';
import { sortHand } from '../../../table/board/order.ts';
import { applyTableSkins } from '../../../table/desk/DeskDress.ts';
import { DiscardGlow } from '../../../table/desk/DiscardGlow.ts';
import { addCameras, addCompass } from '../../../table/desk/fillDesk.ts';
import { placesOf, ROW_PLACES } from '../../../table/tiles/places.ts';
import { TilePictures } from '../../../table/tiles/TilePictures.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';

/**
 * `OFFSET_X` keeps the preview out of view of the game's own cameras. `CAMERA_ORDER` makes the preview's cameras draw
 * after them, and so on top.
 */
const OFFSET_X = 100;
const CAMERA_ORDER = 10;

const EXAMPLE_HAND = '234678条 345万 3345筒';
const EXAMPLE_DISCARDS = ['1筒 7万 9条', '9万 5条 东', '5条 西 8万', '北 2筒 9筒'];

/**
 * Returns a game after a few discards, so that tile faces and backs are visible and most of the cloth isn't covered.
 */
function exampleBoard(): Board {
  const board = emptyBoard();
  const concealedHand = () => Array.from({ length: 13 }, () => ({ value: 0, flag: 0 }));
  for (const [site, seat] of board.seats.entries()) {
    const isOwnSeat = site === 0;
    seat.discards = tiles(EXAMPLE_DISCARDS[site]!);
    seat.hand = isOwnSeat ? tiles(EXAMPLE_HAND) : concealedHand();
    if (isOwnSeat) seat.drawn = tiles('5筒');
  }

  return board;
}

/** A 3D table with tiles as in a game, on which table skins and effects can be previewed. */
export class PreviewTable {
  private readonly root = app.scene.root.add(new Node('preview table').setPosition(OFFSET_X, 0, 0));
  private readonly desks = new Map<string, Node>();
  private readonly camera: Camera;
  private readonly pictures: TilePictures;
  private readonly glow: DiscardGlow;
  private readonly lastDiscard: Tile;

  constructor() {
    const board = exampleBoard();
    this.lastDiscard = board.seats[0]!.discards.at(-1)!;
    this.camera = addCameras(this.root, CAMERA_ORDER).deskCamera;

    const compass = addCompass(this.root);
    compass.showTurn(0);
    compass.showTilesLeft(83);
    this.pictures = this.addTiles(board);
    this.glow = new DiscardGlow(this.root);
  }

  /** Places the tiles of all seats on the table. */
  private addTiles(board: Board): TilePictures {
    const pictures = new TilePictures(this.root.add(new Node('tiles')));

    // The seats of the example have the same numbers as the sides of the screen.
    const sideOf = (seat: number) => seat;
    const arrangement = { rowPlaces: ROW_PLACES, sortTiles: ({ hand }: SeatTiles) => sortHand(hand) };
    const places = placesOf(board, emptyHandState(), sideOf, arrangement);

    const plainLook = { tint: '#ffffff', mark: null };
    pictures.align(places, () => plainLook);
    return pictures;
  }

  has(name: string): boolean {
    return this.desks.has(name);
  }

  addDeskModel(name: string, model: Element<any, any>): void {
    const desk = buildNode(model, name);
    // Table cloths don't write to the depth buffer, so the desk is added first and everything on it is drawn later.
    this.root.add(desk, 0);
    this.desks.set(name, desk);
  }

  show(name: string): void {
    applyTableSkins();
    for (const [other, desk] of this.desks) desk.active = other === name;
    this.root.active = true;
  }

  hide(): void {
    this.glow.hide();
    this.root.active = false;
  }

  lightDiscard(name: string): void {
    this.glow.show(this.pictures.nodeOf(this.lastDiscard)!, name);
  }

  /** Position of the table's center on the screen. */
  get middle(): Vec2 {
    return this.camera.toInterface({ x: OFFSET_X, y: 0, z: 0 }) ?? { x: 0, y: 0 };
  }

  destroy(): void {
    this.root.destroy();
  }
}
