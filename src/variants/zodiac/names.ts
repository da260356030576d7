/**
 * Names of the winning patterns at the tables with animals and star signs, by number. The first name is only a
 * placeholder.
 */
// biome-ignore format: a table
export const _12xzFanNames: readonly string[] = [
  '占位', '百兽之王', '齐天大圣', '笔走龙蛇', '碧海游龙', '万马奔腾', '赤玉墨金', '金鸡独立', '大闹天宫', '灵蛇之珠',
  '风吹草低见牛羊', '龙腾虎跃', '四象守护', '吉祥三宝', '肖一色', '天胡', '寒江独钓', '地胡', '十二生肖', '四暗刻',
  '全双刻', '全单刻', '四节高', '七对', '三色肖', '三暗刻', '无花果', '混大', '混小', '混中',
  '双色肖', '三节高', '双暗刻', '混单', '混双', '断幺九', '十八罗汉', '双肖刻', '十二金钗', '双同刻',
  '单色肖', '对对胡', '平胡', '绝张', '双喜临门', '占星高照', '四季平安', '五福临门', '吉祥如意', '福气冲天',
  '地上天宫', '寿比南山', '门清', '不求人', '自摸', '杠上炮', '抢杠胡', '妙手回春', '海底捞月', '杠上开花',
];

/** Names of the stages in the last phase of a hand, by number. The first one is an error text for unknown numbers. */
export const _12xzStageNames: readonly string[] = [
  '阶段错误',
  '一统天下',
  '二龙腾飞',
  '三箭定天山',
  '四海昇平',
  '五岳独尊',
];
