const NAMES = [
  ...['清风', '老茶客', '小满', '阿福', '南山', '月牙儿', '三饼', '竹里馆', '云朵', '晚晴', '大橘', '青柠', '老北风'],
  ...['听雨', '半夏', '豆包', '石头', '一条鱼', '星河', '春笋', '桂花糕', '秋水', '蒲公英', '冬至', '糖葫芦', '白鹭'],
  ...['老船长', '茉莉', '小麦', '东篱', '布丁', '九筒', '山核桃', '白茶', '朝露', '溪山', '橙子', '夜归人', '小鹿'],
  ...['海棠', '柿子'],
];

/**
 * Returns a bot's name. The factors give bots with consecutive ids, such as those at a table, names and numbers that
 * don't follow each other.
 */
export const botName = (uid: number) => `${NAMES[(uid * 17) % NAMES.length]}${(uid * 379) % 1000}`;
