import type { TableRows } from '../resources.ts';

/**
 * An animation, with texts of which the assistant says one. The idle animation has none, because it repeats all the
 * time.
 */
const animation = (id: number, animName: string, ...txts: string[]) => ({ id, animName, txts, sounds: [] as string[] });

/**
 * The reaction to a tap or a present, whose texts are also spoken aloud. The texts of greetings aren't, because players
 * would hear them every few seconds.
 */
const reaction = (id: number, character: string, animName: string, ...txts: string[]) => ({
  ...animation(id, animName, ...txts),
  sounds: txts.map((text) => `audio_assistant://${character}/${text}`),
});

export const assisAnime: TableRows<'assisAnime'> = {
  id: 'id',
  rows: [
    animation(100, 'standby'),

    animation(101, 'wave', '今天也要好好打牌呀~', '主人，晒晒太阳再出门吧', '我把金币又数了一遍！'),
    reaction(102, 'cat', 'hop', '是给我的吗？太喜欢啦！', '喵~ 今晚的鱼干有着落了', '主人最好了！'),
    reaction(103, 'cat', 'nod', '嗯嗯，我在听呢', '别挠我下巴，会痒的', '要派我出门吗？'),

    animation(201, 'wave', '茶刚泡好，先喝一口？', '慢一点，牌自己会来的', '竹叶沙沙响，是个好兆头'),
    reaction(202, 'panda', 'hop', '多谢主人，我会好好收着', '这份心意，比新茶还香', '哎呀，太破费了'),
    reaction(203, 'panda', 'nod', '不急，想好了再出', '主人坐，我给您倒茶', '今天手气如何？'),

    animation(301, 'wave', '我算过了，这手牌大有可为', '算盘一响，金币万两', '别家的牌，我心里有数'),
    reaction(302, 'fox', 'hop', '这笔账，我记在心里了', '哇，主人真会挑！', '收下了，概不退还哦~'),
    reaction(303, 'fox', 'nod', '要不要我替您算算番？', '派我出门，您就放心吧', '嘘，我正数番呢'),

    animation(401, 'wave', '月亮出来了，去打牌吧', '灯笼给您照着路', '我闻到好运的味道了'),
    reaction(402, 'rabbit', 'hop', '好开心，我要蹦起来了！', '谢谢主人，灯笼都更亮了', '这是今天最好的礼物'),
    reaction(403, 'rabbit', 'nod', '摸摸耳朵，好运加倍', '主人，我陪着您呢', '下一张一定是好牌'),
  ],
};
