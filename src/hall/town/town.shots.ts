import type { Building } from '../../core/wire/hall/town.ts';
import { enterTown } from '../../demo/enterTown.ts';
import { app } from '../../engine/app.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { PETS, PetAnimation } from './pets/kinds.ts';
import { BuildingState } from './rules/kinds.ts';
import { completeStreet } from './rules/streets.ts';
import { Effect, getEffectSpine } from './views/effects.ts';
import { MapView, mapView } from './views/MapView.ts';

/** How the five houses of a street under construction differ from complete ones. */
const UNFINISHED: readonly Partial<Building>[] = [
  {},
  { building_grade: 1 },
  { building_grade: 2, building_state: BuildingState.DAMAGED },
  { building_grade: 0, building_state: BuildingState.EMPTY },
  { building_grade: 0, building_state: BuildingState.DESTROYED },
];

/** A street under construction, with a house in every state. */
export const busyStreet = (street: number): Building[] =>
  completeStreet(street).map((building, index) => ({ ...building, ...UNFINISHED[index] }));

/** `createStreet` is only called once the town is open, because it needs the configuration tables. */
const openMap = (street: number, createStreet: (street: number) => Building[]) => async () => {
  await enterTown();
  const view = buildNode(mapView(), 'map', app.scene.canvas).ensureComponent(MapView);
  await view.draw({ city_grade: street, building_info: createStreet(street) });
};

const EFFECTS: readonly string[] = Object.values(Effect);
const PET_FIGURES: readonly string[] = PETS.map(({ figure }) => figure);

function animationOf(figure: string): string {
  if (PET_FIGURES.includes(figure)) return PetAnimation.STRIKE;
  return figure === Effect.BUILDING_UPGRADE ? 'animation1' : 'animation';
}

/** Shows all animated effects and pets of the town, paused in the middle of their animations. */
async function showFigures(): Promise<void> {
  await enterTown();
  buildNode(image(solidColor('#5E7F86'), { size: [1280, 720] }), 'ground', app.scene.canvas);

  for (const [index, name] of [...EFFECTS, ...PET_FIGURES].entries()) {
    const x = -510 + (index % 5) * 255;
    const y = index < 5 ? 120 : -230;
    const figure = getEffectSpine(buildNode(group({ at: [x, y] }, {}), name, app.scene.canvas), name);
    figure.play(animationOf(name)).advance(0.35);
    figure.paused = true;
  }
}

export const shots = {
  townEffects: showFigures,
  townMap: openMap(3, busyStreet),
  townMapFirst: openMap(1, busyStreet),
  townMapLast: openMap(6, completeStreet),
};
