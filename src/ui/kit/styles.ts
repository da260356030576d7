/**
 * Colors that players choose for their tables. The choices for the cloth and the tile backs are stored as positions in
 * these lists.
 */

export type ClothColors = readonly [middle: string, inner: string, outer: string, edge: string];

export const CLOTHS = {
  lake: ['#2C7C92', '#1C5B7E', '#173C68', '#101F48'],
  sea: ['#4C86E4', '#2A5CC0', '#1B3D8E', '#101F54'],
  rouge: ['#B85A5A', '#8A2A36', '#651A2B', '#3E0C1A'],
  bamboo: ['#4FA07A', '#1F7350', '#14563E', '#0B3A2A'],
  amber: ['#C79B48', '#946C2A', '#6A481D', '#3C2610'],
  wisteria: ['#A070C4', '#6F3E98', '#4D2870', '#28123C'],
  slate: ['#8B929C', '#616974', '#434955', '#232630'],
} as const satisfies Record<string, ClothColors>;

/** Colors of tile backs, from top to bottom. */
export const BACKS = {
  jade: ['#3CCB96', '#0C6249'],
  porcelain: ['#6FB6F2', '#164C96'],
  cinnabar: ['#F0705A', '#8B121D'],
  gold: ['#FFDF7A', '#B86412'],
} as const satisfies Record<string, readonly [string, string]>;

/** Colors of the light around a discarded tile. */
export const LIGHTS = {
  gold: '#FFD964',
  fire: '#FF6A2E',
  ice: '#46C8FF',
  jade: '#6BE39A',
  violet: '#B98BFF',
  rose: '#FF8AC4',
  amber: '#FFA23C',
  moon: '#E6F0FF',
} as const;

export type LightName = keyof typeof LIGHTS;
export type ClothName = keyof typeof CLOTHS;
export type BackName = keyof typeof BACKS;

/** Returns the name of a choice, or the first name if the choice no longer exists. */
export function chosenStyle<Name extends string>(styles: Record<Name, unknown>, choice: number): Name {
  const names = Object.keys(styles) as Name[];
  return names[choice] ?? names[0]!;
}
