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
/** The cell in the middle of each street, and the offsets of its houses from there. */
const STREET_CENTRES = [
  [4, 4],
  [13, 4],
  [13, 13],
  [22, 13],
  [22, 22],
  [31, 22],
] as const;
const CELL_OFFSETS = [
  [-3, -3],
  [-3, 3],
  [0, 0],
  [3, -3],
  [3, 3],
] as const;
/** The positions of the houses in the street's own scene, and their layers from back to front. */
const SCENE_POSITIONS = [
  [0, 130, 1],
  [-330, 20, 2],
  [0, -60, 3],
  [330, 20, 2],
  [-170, -190, 4],
] as const;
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
/** The hammers for each grade of a building in the first street. Each further street adds half of that. */
const COSTS = [3, 6, 10, 15, 21];

function building(street: number, place: number): TableRows<'buildList'>['rows'][number] {
  const [tmname, art] = STREETS[street]![place]!;
  const maxGrade = MAX_GRADES[street]!;
  const buildCost = COSTS.slice(0, maxGrade).map((hammers) => Math.ceil(hammers * (1 + street / 2)));
  const [offset_x, offset_y, zorder] = SCENE_POSITIONS[place]!;
  return {
    Id: 100 * (street + 1) + place + 1,
    tmname,
    buildTM: art,
    buildLmt: maxGrade,
    buildCost,
    buildRepair: buildCost.map((hammers) => Math.ceil(hammers / 2)),
    tmset_i: STREET_CENTRES[street]![0] + CELL_OFFSETS[place]![0],
    tmset_j: STREET_CENTRES[street]![1] + CELL_OFFSETS[place]![1],
    buildUI: buildCost.map((_, at) => Math.round((ROOFS[art] ?? DEFAULT_ROOF) * houseScale(at + 1, maxGrade)) + 14),
    offset_x,
    offset_y,
    scale: 1,
    zorder,
  };
}

export const buildList: TableRows<'buildList'> = {
  id: 'Id',
  rows: STREETS.flatMap((houses, street) => houses.map((_, place) => building(street, place))),
};
