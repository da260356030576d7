import { enterTown } from '../../demo/enterTown.ts';
import { app } from '../../engine/app.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { PETS } from './pets/kinds.ts';
import { completeStreet, type emptyStreet } from './rules/streets.ts';
import { getEffectSpine } from './views/effects.ts';
import { MapView, mapView } from './views/MapView.ts';

/** A street under construction, with a house in every state. */
export const busyStreet = (street: number) =>
  completeStreet(street).map(
    (building, at) =>
      [
        building,
        { ...building, building_grade: 1 },
        { ...building, building_grade: 2, building_state: 2 },
        { ...building, building_grade: 0, building_state: 0 },
        { ...building, building_grade: 0, building_state: 3 },
      ][at]!,
  );

const openMap = (street: number, building_info: () => ReturnType<typeof emptyStreet>) => async () => {
  await enterTown();
  const view = buildNode(mapView(), 'map', app.scene.canvas).ensureComponent(MapView);
  await view.draw({ city_grade: street, building_info: building_info() });
};

const EFFECTS = ['baoxianxiang', 'chongwushengji', 'levelup', 'zhadantuxi', 'huojian', 'baozha', 'hudun'];
const HELPERS: readonly string[] = PETS.map(({ figure }) => figure);

/** Shows the figures, paused in the middle of their animations. */
async function showFigures(): Promise<void> {
  await enterTown();
  buildNode(image(solidColor('#5E7F86'), { size: [1280, 720] }), 'ground', app.scene.canvas);
  [...EFFECTS, ...HELPERS].forEach((name, at) => {
    const place = { at: [-510 + (at % 5) * 255, at < 5 ? 120 : -230] } as const;
    const figure = getEffectSpine(buildNode(group(place, {}), name, app.scene.canvas), name);
    figure.play(HELPERS.includes(name) ? 'gongji' : name === 'levelup' ? 'animation1' : 'animation').advance(0.35);
    figure.paused = true;
  });
}

export const shots = {
  townEffects: showFigures,
  townMap: openMap(3, () => busyStreet(3)),
  townMapFirst: openMap(1, () => busyStreet(1)),
  townMapLast: openMap(6, () => completeStreet(6)),
};
