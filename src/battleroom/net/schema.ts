/**
 * The messages exchanged between the battle rooms' server and its clients, and the records that they contain. Fields
 * are numbered from 1 in the order listed. A field without a mark is a number; `~` marks a text, `?` a boolean, `*` a
 * list and `:T` a record of type `T`.
 */
const SCHEMA = `
162 C2s_Action: op show_hand? actioncard:Move
166 C2s_Trusteeship_msg: isentrust
167 C2s_Select_lack: lack
168 C2s_Exchange_card: cards*
170 C2s_Game_end
172 S2c_Game_start: isBegin buffs* hand* dice_1 dice_2 banker
173 S2c_Deal_hzmj: accepter surplus_card time deal_count cards* card tip*:Tip
174 S2c_Tip: tip*:Tip
175 S2c_Gamer_win: provider huData*:Hu
176 S2c_Litter_play_result: bills*:Bill
178 S2c_Skill_release: room_info:Room room_state~ time isCrazyTime? banker currentplayer dice_1 dice_2 wallLen lastOp player_info*:Back IOChange*:Settled deal_hzmjs*:S2c_Deal_hzmj tip*:Tip
181 S2c_Game_coin: all_player_gold*:Gold
184 S2c_Gamer_releaseCard: isErr? pid op provider lastcard actioncard:Move
185 S2c_Entrust: pid isentrust
188 S2c_ShiftCard_complete: change_card* exchange_type
189 S2c_Shift_card_three: pid cards*
190 S2c_Begin_releaseCard: play_p surplus_card tip*:Tip
191 S2c_Release_first: accepter card surplus_card
193 S2c_WlResult: currencys*:Pay
194 S2c_Gamer_end_game: p_id
195 S2c_Gamer_charge_complete: p_id
197 S2c_Notice_newRound: stype~ time
198 S2c_Gamer_abandonCard: pid
199 S2c_Need_recharge: pids* time
200 S2c_Abandon_typeCard: dTypes*:Suit
202 S2c_PIOShift: IOChange*:Flow
203 S2c_ReleaseCard_complete: pid
204 S2c_Effect_appear: pids* eff_type
205 S2c_Push_cards: hands*:Hand
206 S2c_Call_other: provider
215 C2s_Xintiao
216 C2s_Rsp_Xintiao: time
217 C2s_Obtain_my_msg
218 C2s_Rsp_Obtain_my_msg: db_info:Person
227 C2s_OneClick_team: address~ game_id place_id is_goodcard? gold
228 C2s_Delete_team: game_id place_id
229 C2s_Rsp_Delete_team: result?
282 C2s_Going_play_game
283 C2s_Rsp_Going_play_game: result?
345 C2s_Event_condition: name~ req~
346 C2s_Rsp_Event_condition: result~
347 C2s_Event_bonus: name~ req~
348 C2s_Rsp_Event_bonus: result~
361 S2c_OneClick_team_err: e_info
465 C2s_Leave
475 S2c_Player_leave: id
485 S2c_All_join: pinfos*:Seat room_info:Room
519 S2c_Buy_suc: goods_list*:Goods
520 S2c_Sync_goods: goods_list*:Goods
566 C2s_Redouble: rType
567 C2s_UpperLimit: uType
568 S2c_p_redouble: result? pid rType
569 S2c_p_max: result? pid uType
650 S2c_Crazy_players_hu: players_hu*:S2c_Gamer_win
651 S2c_crazy_wlResult: currencys_list*:S2c_WlResult
652 S2c_Start_crazy_hours
653 S2c_Crazy_Deal_hzmj: deal_hzmjs*:S2c_Deal_hzmj

Package: type session req?
Goods: id num endtime
Person: id openid~ nickname~ headimgurl~ sex gold backpack*:Goods
Seat: dbinfo:Person chair
Room: gameType
Gang: card cards* type provider
Peng: card1 card2 cards* provider
Move: card cards* peng:Peng gang:Gang
Tip: op args:Args
Args: peng:Peng gangs*:Gang
Hu: pid huCard iscopy? cTypes* provider
Flow: p_id ioType multiple cTypes*
Pay: p_id gold_num ioType extra_gold_double blessing_hit_gold criticalhit_gold criticalhit_value criticalhit_goodsid playouts_gold playouts_count playouts_goodsid
Suit: pid dType
Gold: id gold
Hand: id hand*
Bill: pid win_gold
Settled: p_id gold multiple ioType cTypes* providers*:Gold
Back: dbinfo:Person chair giveup? entrust leave? redouble upperlimit IOChange*:Flow pay_info* player_card_info:Tiles
Tiles: lack hand* pong*:Peng gang*:Gang play_out* hu*:Hu lastAddCard
`;

export interface Field {
  name: string;
  /** One of the basic types, or the name of a record. */
  type: 'number' | 'boolean' | 'text' | (string & {});
  id: number;
  isList: boolean;
}

const TYPES: Record<string, Field['type'] | undefined> = { '~': 'text', '?': 'boolean' };

export const records: Record<string, readonly Field[] | undefined> = {};
export const idOf: Record<string, number | undefined> = {};
export const nameOf: Record<number, string | undefined> = {};

for (const line of SCHEMA.split('\n').filter(Boolean)) {
  const [, id, name, fields] = line.match(/^(\d*) ?(\w+):? ?(.*)$/) as unknown as [string, string, string, string];
  records[name] = fields.split(' ').filter(Boolean).map(parseField);
  if (!id) continue;
  idOf[name] = Number(id);
  nameOf[Number(id)] = name;
}

function parseField(text: string, index: number): Field {
  const [, name, typeMark, type] = text.match(/^(\w+)([*?~]?)(?::(\w+))?$/)!;
  return { name: name!, type: type ?? TYPES[typeMark!] ?? 'number', id: index + 1, isList: typeMark === '*' };
}
