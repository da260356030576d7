import { app } from '../src/engine/app.ts';
import type { Node } from '../src/engine/Node.ts';
import { MeshRenderer } from '../src/engine/space/MeshRenderer.ts';
import { Label } from '../src/engine/widgets/Label.ts';
import { Sprite } from '../src/engine/widgets/Sprite.ts';

/** Parts of the list that are left out, because a player may see something else there after an interruption. */
const IGNORED: readonly string[] = [
  // The arrow and the light at the last discard: once somebody has drawn a tile, the server no longer says which it was.
  'Canvas/latest',
  'GameDesk/discard glow',
  // The refusal to play alone against three players: the server doesn't send it again.
  'art://tiles/call-buhou',
  // What players of battle rooms have said about bonus cards: the server doesn't tell who wants to use none.
  '/piaonum@',
  // The player's clock in card games, which may only appear in the last seconds.
  '/clockNode@',
  // The greeting of the assistant who plays for the player, which disappears after a few seconds.
  '/standIn@',
  // The marks at the last move in Chinese chess: the server only sends the position again.
  'checkerboard@/fromMark@',
  'checkerboard@/lastMark@',
  'checkerboard@/lastRing@',
  // Explanations of a rule and hints, which disappear after a few seconds, too.
  '/uigameOperTips',
  '/uigameshiykwxopertips',
  '/uiGametips',
  '/netDelay@',
  // The players' places in the game's ranking: they appear with the first turn, or earlier after a reconnect.
  '/badges@/第',
  // The red envelopes after every few hands, which float up and down.
  '/UiActGameHongbao/root@/content@',
];
/** Texts that show how much time is left. */
const COUNTDOWN = /time(?!s)|clock/i;
/** In the picture with the compass's digits, those for the remaining time come first. */
const TIME_DIGITS = 20;
/** Listed once, because the remaining time may have one digit or two. */
const REMAINING_TIME = 'remaining time';
/** Rotation of a tile that lies face down. */
const FACE_DOWN = -90;

/**
 * Lists every visible text, picture and 3D object with its place, in a fixed order. Countdowns are listed without their
 * value. Two equal lists mean that a player sees the same.
 */
export function visibleThings(): string[] {
  const things: string[] = [];
  for (const root of [app.scene.root, app.persistent]) addThings(root, '', things);
  const comparedThings = things.filter((thing) => !IGNORED.some((part) => thing.includes(part)));
  // The flames above the tiles of a winning hand are numbered in the order in which the player got the tiles.
  return comparedThings.map((thing) => thing.replace(/(huAni\/)\d+/, '$1')).sort();
}

/** What is visible, but without the places of the tiles on the table. */
export function thingsWithoutTilePlaces(): string[] {
  const things = visibleThings().filter((thing) => !thing.includes('tiles/shadow'));
  return things.map((thing) => thing.replace(/(GameDesk\/tiles\/.*) at .*/, '$1')).sort();
}

function addThings(node: Node, path: string, things: string[]): void {
  if (!node.active || node.opacity === 0) return;
  const name = `${path}${node.name}`;
  for (const look of looksOf(node, COUNTDOWN.test(name))) {
    const thing = `${name}: ${look}`;
    const isListed = look === REMAINING_TIME && things.includes(thing);
    if (!isListed) things.push(thing);
  }
  for (const child of node.children) addThings(child, `${name}/`, things);
}

function looksOf(node: Node, isCountdown: boolean): string[] {
  const looks: string[] = [];
  const [label, sprite, mesh] = [node.component(Label), node.component(Sprite), node.component(MeshRenderer)];

  if (label?.text) looks.push(`"${isCountdown ? '…' : label.text}" in ${label.color}${placeOf(node, 10)}`);
  if (sprite?.picture)
    looks.push(`${sprite.picture.address} in ${sprite.color}${sprite.grey ? ', grey' : ''}${placeOf(node, 10)}`);
  if (mesh) looks.push(lookOfMesh(mesh));

  return looks;
}

function lookOfMesh({ node, face, mesh, cell, color }: MeshRenderer): string {
  const isTimeDigit = face?.name === 'compass digits' && cell < TIME_DIGITS;
  if (isTimeDigit) return REMAINING_TIME;
  const shownSide = node.angle === FACE_DOWN ? 'face down' : cell;
  return `${mesh} ${shownSide} in ${color}${placeOf(node, 0.02)}`;
}

function placeOf(node: Node, unit: number): string {
  const { x, y, z } = node.worldPosition;
  return ` at ${[x, y, z].map((value) => Math.round(value / unit))}`;
}
