/** Pictures of the names that are announced for a win or a payment. A new picture needs an entry here. */
const SIGN_NAMES: Record<string, string | undefined> = {
  天胡: 'tianhu',
  地胡: 'dihu',
  胡: 'hu',
  平胡: 'hu',
  小胡: 'hu',
  自摸: 'zimo',
  七对: 'qidui',
  七小对: 'xiaoqidui',
  豪华七对: 'haohuaqidui',
  豪华七小对: 'haohuaqixiaodui',
  双豪华七对: 'shuanghaohuaqidui',
  清七对: 'qingqidui',
  连七对: 'lianqidui',
  龙七对: 'longqidui',
  双龙七对: 'shuanglongqidui',
  三龙七对: 'sanlongqidui',
  真龙七对: 'zhenlongqidui',
  天龙七对: 'tianlongqidui',
  对对胡: 'duiduihu',
  碰碰胡: 'pengpenghu',
  大对子: 'daduizi',
  清对: 'qingdui',
  将对: 'jiangdui',
  清一色: 'qingyise',
  混一色: 'hunyise',
  字一色: 'ziyise',
  风一色: 'fengyise',
  将一色: 'jiangyise',
  缺一色: 'queyise',
  将将胡: 'jiangjianghu',
  板板胡: 'banbanhu',
  一条龙: 'yitiaolong',
  清龙: 'yitiaolong',
  一色双龙会: 'yiseshuanglonghui',
  大四喜: 'dasixi',
  小四喜: 'xiaosixi',
  大三元: 'dasanyuan',
  小三元: 'xiaosanyuan',
  四暗刻: 'sianke',
  四杠子: 'sigangzi',
  九莲宝灯: 'jiulianbaodeng',
  百万石: 'baiwanshi',
  十三幺: 'shisanyao',
  门清: 'menqing',
  全求人: 'quanqiuren',
  单吊: 'dandiao',
  六六顺: 'liuliushun',
  起手胡: 'qishouhu',
  杠上开花: 'gangshanghua',
  杠上开: 'gangshanghua',
  杠开: 'gangkai',
  杠上炮: 'gangshangpao',
  抢杠胡: 'qiangganghu',
  抢杠: 'qianggang',
  海底捞月: 'haidi',
  海底捞: 'haidi',
  海底炮: 'haidipao',
  金顶: 'jinding',
  七皮: 'qipi',
  十杠: 'shigang',
  四红中: 'sihongzhong',
  龙: 'long',
  本混: 'benhun',
  混吊: 'hundiao',
  捉五: 'zhuowu',
  素胡: 'suhu',
  次胡: 'cihu',
  卡五星: 'kawuxing',
  手抓一: 'shouzhuayi',
  明四归: 'mingsigui',
  明四归一: 'mingsigui',
  暗四归: 'ansigui',
  暗四归一: 'ansigui',
  明五归: 'mingwugui',
  暗五归: 'anwugui',
  明六归: 'minguigui',
  暗六归: 'anguigui',
  八仙过海: 'baxianguohai',
  重出江湖: 'chongchujianghu',
  封顶: 'fengding',
  首胡: 'shouhu',
  绝杀: 'juesha',
  刮风: 'guafeng',
  下雨: 'xiayu',
  查花猪: 'chazhu',
  查大叫: 'chajiao',
  退税: 'tuishui',
  呼叫转移: 'hujiaozhuanyi',
  一炮多响: 'yipaoduoxiang',
};

/**
 * Returns the address of the picture that shows the name of a win or payment. Null if there is no picture, so that the
 * name is written as text.
 */
export function winSignPicture(name: string): string | null {
  const sign = SIGN_NAMES[name.trim()];
  return sign ? `art://tiles/call-${sign}` : null;
}

/** Payments that are due when the players' hands are checked at the end of the wall. */
export const CHECK_NAMES: readonly string[] = ['查花猪', '查大叫', '退税'];
/** Ordinary wins and payments, which are only announced for a moment. */
const PLAIN_NAMES: readonly string[] = ['胡', '平胡', '小胡', '自摸', '刮风', '下雨', '呼叫转移', ...CHECK_NAMES];

/**
 * Addresses of the pictures that are only shown for a moment: those for ordinary wins and payments, and the one for a
 * discard on which several players win.
 */
export const BRIEF_SIGNS: readonly string[] = [...PLAIN_NAMES, '一炮多响'].flatMap(
  (name) => winSignPicture(name) ?? [],
);

export const isPlainName = (name: string): boolean => PLAIN_NAMES.includes(name);
/** Names of the pictures that are already shown at the moment when a player wins. */
const WIN_SIGN_NAMES: readonly (string | undefined)[] = ['hu', 'cihu'];
/** Whether the name only says that a player has won, which was already announced when they won. */
export const isBareWin = (name: string): boolean => WIN_SIGN_NAMES.includes(SIGN_NAMES[name]);
export const isCheckPayment = (name: string): boolean => CHECK_NAMES.includes(name);

/**
 * Returns which of the names for a payment is announced. This is the first one, which is the most valuable pattern of a
 * won hand. For a plain hand, it is the special way of winning, if any, such as robbing a kong.
 */
export function nameToAnnounce(names: readonly string[]): string {
  const [firstName = ''] = names;
  const isSpecial = (name: string) => !isPlainName(name) && winSignPicture(name) !== null;
  return (isPlainName(firstName) && names.find(isSpecial)) || firstName;
}
