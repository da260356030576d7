/** Clips of the desk and tile models. */
export const ANIM_NAME = {
  none: '',
  ani_desk_begin: 'deskbegin',
  ani_mj_qipai: 'mj_qipai',
  ani_mj_qipai2: 'mj_qipai2',
  ani_mj_qipai3: 'mj_qipai3',
  ani_mj_moveup: 'mj_moveup',
  ani_mj_movedown: 'mj_movedown',
  ani_mj_mopai: 'mj_mopai',
  ani_mj_daopai: 'mj_daopai',
  ani_mj_pupai: 'mj_pupai',
  ani_mj_hupai: 'mj_hupai',
  ani_mj_daopu: 'mj_daopu',
  ani_mj_gangmo: 'mj_gangmo',
  ani_mj_fengmo: 'mj_fengmo',
  ani_mj_linmo: 'mj_linmo',
  ani_mj_fenglinmo: 'mj_fenglinmo',
  ani_mj_daopai2: 'mj_daopai2',
  ani_mj_fanlaizi: 'mj_fanlaizi',
} as const;
export type ANIM_NAME = (typeof ANIM_NAME)[keyof typeof ANIM_NAME];

/** Clips of the table camera. */
export const CAMERA_ANI = {
  move_to_touzi: 'move_to_touzi', // to the dice
  move_to_player: 'move_to_player', // to the own seat
} as const;
export type CAMERA_ANI = (typeof CAMERA_ANI)[keyof typeof CAMERA_ANI];
