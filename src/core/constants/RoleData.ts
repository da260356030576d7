export interface RoleRow {
  /** Address of the skeleton animation that draws the figure. */
  spine: string;
  /** The names of the figure's animations at rest and when touched. */
  aniname: { daiji: string; hudong: string };
}

const aniname = { daiji: 'daiji', hudong: 'hudong' };

/** The figures that represent male and female players, and the figure in the hall. */
export const RoleData = {
  1: { spine: 'art://cat-cheering', aniname },
  2: { spine: 'art://cat-greeting', aniname },
  juese_nv: { spine: 'art://cat-greeting', aniname },
} satisfies Record<string, RoleRow>;
