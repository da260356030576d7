import { houseScale } from '../../src/hall/town/rules/size.ts';
import type { TableRows } from '../resources.ts';

type House = readonly [name: string, art: string];

/** The houses of each street: at the back, on the left, in the middle, on the right and in front. */
const STREETS: readonly (readonly House[])[] = [
  [
    ['雀牌作坊', 'workshop'],
    ['水磨坊', 'mill'],
    ['老茶馆', 'teahouse'],
    ['小船坞', 'boat-house'],
    ['早市', 'market'],
  ],
  [
    ['迎客楼', 'inn'],
    ['灯市', 'market'],
    ['大戏台', 'stage'],
    ['杏花茶楼', 'teahouse'],
    ['望月桥', 'bridge-house'],
  ],
  [
    ['文昌阁', 'temple'],
    ['笔墨坊', 'workshop'],
    ['钟楼', 'tower'],
    ['聚贤客栈', 'inn'],
    ['香油磨坊', 'mill'],
  ],
  [
    ['望江塔', 'tower'],
    ['画舫码头', 'boat-house'],
    ['九曲桥', 'bridge-house'],
    ['水市', 'market'],
    ['水上戏台', 'stage'],
  ],
  [
    ['金顶寺', 'temple'],
    ['云来客栈', 'inn'],
    ['禅茶院', 'teahouse'],
    ['鼓楼', 'tower'],
    ['素斋坊', 'workshop'],
  ],
  [
    ['凌霄塔', 'tower'],
    ['万福宫', 'temple'],
    ['天下第一楼', 'inn'],
    ['梨园大戏台', 'stage'],
    ['御河桥', 'bridge-house'],
  ],
];
/** The cell of the town's map in the middle of each street. */
const STREET_CENTRES = [
  { i: 4, j: 4 },
  { i: 13, j: 4 },
  { i: 13, j: 13 },
  { i: 22, j: 13 },
  { i: 22, j: 22 },
  { i: 31, j: 22 },
];
/** The distance of each house from the middle of its street, in cells. */
const CELL_OFFSETS = [
  { i: -3, j: -3 },
  { i: -3, j: 3 },
  { i: 0, j: 0 },
  { i: 3, j: -3 },
  { i: 3, j: 3 },
];
/** The positions of the houses in the street's own scene, and their layers from back to front. */
const SCENE_POSITIONS = [
  { offset_x: 0, offset_y: 130, zorder: 1 },
  { offset_x: -330, offset_y: 20, zorder: 2 },
  { offset_x: 0, offset_y: -60, zorder: 3 },
  { offset_x: 330, offset_y: 20, zorder: 2 },
  { offset_x: -170, offset_y: -190, zorder: 4 },
];
const MAX_GRADES = [3, 3, 4, 4, 5, 5];
/** The height of the roofs, by picture. */
const ROOFS: Record<string, number> = {
  tower: 184,
  inn: 174,
  temple: 172,
  mill: 132,
  workshop: 142,
  'boat-house': 146,
};
const DEFAULT_ROOF = 164;
/** The distance between a roof and the stars above it. */
const STARS_GAP = 14;
/**
 * How many hammers (the currency for building) each grade of a building costs in the first street. Each further street
 * adds half of that.
 */
const COSTS = [3, 6, 10, 15, 21];

/** A house, given by the street and its place there, both counted from 0. */
function building(street: number, place: number): TableRows<'buildList'>['rows'][number] {
  const [tmname, art] = STREETS[street]![place]!;
  const maxGrade = MAX_GRADES[street]!;
  const buildCost = COSTS.slice(0, maxGrade).map((hammers) => Math.ceil(hammers * (1 + street / 2)));
  const [centre, offset] = [STREET_CENTRES[street]!, CELL_OFFSETS[place]!];
  const starsHeight = (grade: number) =>
    Math.round((ROOFS[art] ?? DEFAULT_ROOF) * houseScale(grade, maxGrade)) + STARS_GAP;

  return {
    Id: 100 * (street + 1) + place + 1,
    tmname,
    buildTM: art,
    buildLmt: maxGrade,
    buildCost,
    buildRepair: buildCost.map((hammers) => Math.ceil(hammers / 2)),
    tmset_i: centre.i + offset.i,
    tmset_j: centre.j + offset.j,
    buildUI: buildCost.map((_, index) => starsHeight(index + 1)),
    ...SCENE_POSITIONS[place]!,
    scale: 1,
  };
}

export const buildList: TableRows<'buildList'> = {
  id: 'Id',
  rows: STREETS.flatMap((houses, street) => houses.map((_, place) => building(street, place))),
};
