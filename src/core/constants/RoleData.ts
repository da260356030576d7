export interface RoleRow {
  /** Address of its figure. */
  spine: string;
  /** What it plays at rest, and when it is touched. */
  aniname: { daiji: string; hudong: string };
}

const aniname = { daiji: 'daiji', hudong: 'hudong' };

/** The figures that stand for players, by sex, and the one of the hall. */
export const RoleData = {
  1: { spine: 'art://cat-cheering', aniname },
  2: { spine: 'art://cat-greeting', aniname },
  juese_nv: { spine: 'art://cat-greeting', aniname },
} satisfies Record<string, RoleRow>;
