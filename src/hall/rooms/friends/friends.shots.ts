import { D } from '../../../core/config/D.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';

/** Names of all room options in game 4117: one line for each entry of `rule`, with the names of its values. */
const ALL_TEXTS = [
  '不漂 首局漂 每局漂 定漂1 定漂2',
  '部分亮 全亮',
  ' 自摸买马 亮倒自摸买马 买独马',
  ' 两马 四马 六马',
  '8倍封顶 16倍封顶 不封顶',
  '不出局 输100分出局 输200分出局',
  '明四归 明暗四归',
  ' 杠上开花翻两番',
  ' 卡五星翻两番',
  ' 碰碰胡翻两番',
  ' 海底捞月翻番',
  ' 全番包胡 半番包胡',
  ' 全包家 半包家',
  ' 对亮翻番',
  ' 上楼',
  ' 查大叫',
  ' 过胡',
  '    四张起',
  '     五张起',
  '      六张起',
  '东区 南区 西区 北区',
].map((words) => words.split(' '));

const openKawuxing = (txts?: typeof ALL_TEXTS) => async () => {
  await enterHall();
  for (const [at, words] of txts?.entries() ?? [])
    D.gameRoomRule[`4117${String(at).padStart(2, '0')}`] = { gameRule: [...words.keys()], txts: words };
  const form = (await openForm('UiBfCreate'))!;
  form.games.choose(4117);
};

export const shots = {
  kawuxingRules: openKawuxing(),
  kawuxingRulesWhole: openKawuxing(ALL_TEXTS),
};
