import { me } from '../../services/player/me.ts';
import type { BackName, ClothName } from '../../ui/kit/styles.ts';

export interface DressRow {
  dress_id: number;
  cloth: ClothName;
  back: BackName;
}

const DEFAULT_DRESS = 5_000_001;

/** The look of the table for each skin of the game. */
const c10_dress_config: Record<number, DressRow | undefined> = {
  [DEFAULT_DRESS]: { dress_id: DEFAULT_DRESS, cloth: 'bamboo', back: 'jade' },
  5000002: { dress_id: 5_000_002, cloth: 'rouge', back: 'cinnabar' },
  5000003: { dress_id: 5_000_003, cloth: 'sea', back: 'porcelain' },
};

export const c10ttlDressConfig = {
  getDressConfig: (dressId: number): DressRow => c10_dress_config[dressId] ?? c10_dress_config[DEFAULT_DRESS]!,

  all: (): DressRow[] => Object.values(c10_dress_config).filter((row) => !!row),

  /** The look of the skin that the player has equipped. */
  own: (): DressRow => c10ttlDressConfig.getDressConfig(me().eff_ten_room),
};
