/**
 * Measures of the tile rows, in the units of the desk model. `hepai` is the wall, `dachu` the discards, `cpg` the
 * melded groups, `buhua` the flowers.
 */
export const DeskConst = {
  cn_offset_w: 0.3, // along a row: the width of a tile
  cn_offset_h: 0.41, // between the lines of an area: the length of a tile
  cn_offset_l: 0.22, // between layers: the thickness of a tile
  cn_hepai_count: 17, // stacks of the wall before one seat
  cn_hepai_layer: 2,
  cn_player_count: 4,
  cn_hand_count: 14,
  cn_hand_offset: 0.1, // sets the drawn tile apart
  cn_dachu_line: 3,
  cn_dachu_row: 7,
  cn_dachu_lay: 3, // discards beyond the lines stack on the first ones
  cn_cpg_count: 4,
  cn_cpg_painum: 4, // three side by side, the fourth of a kong on top
  cn_cpg_offset: 0.1, // gap between two melded groups
  cn_buhua_line: 3,
  cn_buhua_row: 4,
  cn_buhua_lay: 5,
  cn_new_buhua_line: 1,
  cn_new_buhua_row: 1,
} as const;
