/** Desk steps and operations, with the codes of the table protocol. */
export const GAME_OPER = {
  game_operani_over: 1, // an operation's animation has ended
  game_touzi: 12, // dice
  game_init: 101, // hand set-up
  game_zhuang: 106, // dealer chosen
  game_fapai: 110, // deal
  game_oper_qipai: 111, // draw
  game_laizi: 114, // wild tile turned
  game_oper_chupai: 200, // discard
  game_oper_chi: 201, // chow
  game_oper_peng: 202, // pung
  game_oper_mgang: 203, // exposed kong
  game_oper_agang: 204, // concealed kong
  game_oper_bgang: 205, // added kong
  game_oper_hu: 206, // win
  game_oper_guo: 250, // pass
  game_lazhuang: 301, // dealer raise
  game_piaofen: 401, // float score
  game_suanfen: 501, // scoring
} as const;
export type GAME_OPER = (typeof GAME_OPER)[keyof typeof GAME_OPER];
