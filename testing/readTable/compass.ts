import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { app } from '../../src/engine/app.ts';
import { MeshRenderer } from '../../src/engine/space/MeshRenderer.ts';
import type { KnownSeat } from './KnownSeat.ts';
import { difference } from './looks.ts';

/** Index of the first digit for the number of tiles left, in the picture that contains all digits of the compass. */
const FIRST_LEFT_DIGIT = 20;
const WINDS = ['east', 'south', 'west', 'north'];

/** Compares the number of tiles left, the wind of each seat, and whose turn it is, which are shown in the middle. */
export function differencesOnCompass({ tilesLeft, turn }: Hand, seats: readonly KnownSeat[], isTurnShown: boolean) {
  const pictures = picturesOnCompass();
  const digits = pictures.flatMap(({ name, cell }) => {
    const digit = name === 'compass digits' ? cell - FIRST_LEFT_DIGIT : -1;
    return digit >= 0 && digit <= 9 ? digit : [];
  });
  const turnLight = pictures.find(({ name }) => name === 'compass turn');

  return [
    ...difference('tiles left', Number(digits.join('')), tilesLeft),
    ...(isTurnShown ? difference('side lit by the compass', turnLight?.position, seats[turn]!.position) : []),
    ...seats.flatMap(({ seat, position, label }) => {
      const letter = pictures.find((picture) => picture.name === 'compass winds' && picture.position === position)!;
      // The second of two players sits opposite the first, in the west.
      const wind = seats.length === 2 ? 2 * seat : seat;
      return difference(`wind of ${label}`, WINDS[letter.cell % WINDS.length], WINDS[wind]);
    }),
  ];
}

/** Lists the visible pictures on the compass, with the position of the player for whom each is upright. */
function picturesOnCompass() {
  const compass = app.scene.root.child('GameDesk')!.child('leftNum')!;
  return compass.children.flatMap((node) => {
    const { face, cell } = node.component(MeshRenderer)!;
    const position = (node.rotationY / 90 + 2) % 4;
    return node.active ? { name: face?.name, cell, position } : [];
  });
}
