/** The colors of the interface. The lists go from light to dark. */
export const INK = {
  main: '#43190F',
  second: '#7A4A33',
  faded: '#7A5A40',
  warning: '#C2352A',
  cream: '#FFF3CF',
  sum: '#FFD964',
};
export const PAPER = ['#FFFBEF', '#FBEED2', '#F3DDB0'] as const;
export const LINE = '#E0BF85';
export const LACQUER = ['#F0604A', '#CF2F2C', '#9A1923', '#5E0B18'] as const;
export const GOLD = ['#FFF4C9', '#FFD964', '#F5A623', '#B86412', '#6E3206'] as const;
export const JADE = ['#8BEBB5', '#35BE87', '#128562', '#0A4A3B'] as const;
export const NIGHT = '#1C0D2B';
export const PLUM = '#1A0414';

/** Large golden lettering, for use over a table. */
export const GILDED = { colors: ['#FFF6C8', '#FFC63A', '#F08A1A'], outline: '#7A2A08' } as const;

/** Colors of a button: its face from top to bottom, its lower edge, its rim and its text. */
interface Plate {
  face: readonly [string, string, string];
  lip: string;
  rim: string;
  text: string;
  /** Outline of the text; null if the text has none. */
  outline: string | null;
}

export const PLATES = {
  gold: {
    face: ['#FFE98A', '#FFC02E', '#F7901A'],
    lip: '#B9540C',
    rim: '#6E2C06',
    text: '#ffffff',
    outline: '#8E3C06',
  },
  jade: {
    face: ['#9AF0BE', '#3CC48C', '#179468'],
    lip: '#0C6249',
    rim: '#06382C',
    text: '#ffffff',
    outline: '#0B5A43',
  },
  red: { face: ['#FF9074', '#EE4636', '#CB2429'], lip: '#8B121D', rim: '#4E0712', text: '#ffffff', outline: '#7C0F18' },
  blue: {
    face: ['#A9E0FF', '#4AA8EE', '#2176CC'],
    lip: '#154C92',
    rim: '#0B2A58',
    text: '#ffffff',
    outline: '#134886',
  },
  paper: { face: ['#FFFDF6', '#FBEBC8', '#EACB90'], lip: '#B98A4C', rim: '#7A4A22', text: '#6E3A20', outline: null },
  off: { face: ['#E3DCD6', '#C3B9B2', '#A89D97'], lip: '#80756F', rim: '#544A46', text: '#ffffff', outline: '#6F645F' },
} satisfies Record<string, Plate>;
export type PlateColor = keyof typeof PLATES;

/** Colors of the reward qualities: light, main, deep, outline. */
export const QUALITIES = {
  plain: ['#F4F7F5', '#C9D6D0', '#8FA69C', '#5F776D'],
  rare: ['#D5F0FF', '#7CC5F5', '#2F86D6', '#16508F'],
  precious: ['#F3DCFF', '#C98BF2', '#8A45CC', '#52218A'],
  heirloom: ['#FFF6CE', '#FFD04F', '#EF8E1B', '#9A4B08'],
} as const;
export type Quality = keyof typeof QUALITIES;
