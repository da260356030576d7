import type { TableRows } from '../resources.ts';

/** Codes that streamers give their viewers. The first one is also announced in the news. */
export const VIEWER_CODES = ['123456', '234567', '345678'];

/** The first account created on a server also leads a club. */
const FIRST_ACCOUNT = 500_001;

const card = (picture: string) => ({ fans_show: `fans_card://${picture}`, fans_dp: `fans_card://${picture}` });

/** Streamers and their clubs. All but the last streamer are bots. */
// biome-ignore format: a table
export const fans: TableRows<'fans'> = {
  id: 'id',
  rows: [
    { id: 1, anchor_uid: 100_001, anchor_name: '清风', fans_name: '清风明月团', ...card('red-2'), entry_cost: 25101, cover_picture_show: '每晚八点，血战到底不见不散', anchor_show: '打了十五年麻将，只讲牌理不讲运气。每周六带团友打主播赛，邀请码123456。' },
    { id: 2, anchor_uid: 100_010, anchor_name: '小满', fans_name: '小满满堂彩', ...card('jade-11'), entry_cost: 25102, cover_picture_show: '大众麻将教学，新手来我这儿', anchor_show: '从摸牌讲到听牌，不懂就问。团友的牌局会在直播里复盘。' },
    { id: 3, anchor_uid: 100_011, anchor_name: '南山', fans_name: '南山听雨轩', ...card('blue-12'), entry_cost: 25103, cover_picture_show: '慢慢打，听雨，喝茶', anchor_show: '午后开播，安静打牌。只分享自己满意的大牌。' },
    { id: 4, anchor_uid: 100_018, anchor_name: '月牙儿', fans_name: '月牙湾', ...card('violet-3'), entry_cost: 25104, cover_picture_show: '清一色收藏家', anchor_show: '不做小牌，只等清一色。赢了一起放烟花，输了一起吃夜宵。' },
    { id: 5, anchor_uid: FIRST_ACCOUNT, anchor_name: '灯市主人', fans_name: '灯市夜话', ...card('gold-2'), entry_cost: 25105, cover_picture_show: '灯下一局，闲话三更', anchor_show: '新开的粉丝团，欢迎来坐坐。' },
  ],
};
