/** Tables that exist from the start. They are empty until they are loaded; some are never loaded. */
// biome-ignore format: names fill the lines
export const FIRST_TABLES = [
  'accountLevel', 'explimit', 'achieveTask', 'achieveRank', 'achieveList', 'titleList', 'aiInteraction',
  'assistant', 'EXPUP', 'LoveItem', 'assisEffect', 'assisAnime', 'assisBusness', 'assisSwich', 'awardList',
  'awardCategory', 'BountyConfig', 'Bountyreward', 'Session', 'gameHu', 'drawinghand', 'Jackpot', 'cityList',
  'buildList', 'medal', 'card', 'petList', 'BrocadeBox', 'KeyBox', 'StepReward', 'StepRewardGlobal', 'RankReward',
  'csclearanceConfig', 'CSrankConfig', 'ResetConfig', 'itemeffectConfig', 'levelConfig', 'strengthConfig',
  'RankrewardConfig', 'DressCall', 'itemDress', 'errorCode', 'fans', 'message', 'flhsskill', 'flhscost', 'gameHub',
  'globalConfig', 'globalApkConfig', 'glclearanceConfig', 'glchallengeConfig', 'glmatchConfig', 'glmajiangConfig',
  'gllevelConfig', 'glopenConfig', 'glRankrewardConfig', 'glRankConfig', 'roleLevelConfig', 'roleRankConfig',
  'glwinConfig', 'glwinaddConfig', 'godBeastRoom', 'godBeastItem', 'godBeastAward', 'systemUI', 'guide',
  'HeavenFellLuck', 'helpInfo', 'itemList', 'suibeishop', 'marquee', 'FormalMatchRule', 'avatarConfig',
  'avatarLevel', 'starGrowUp', 'talentUnlock', 'skill', 'skillgame', 'EnergyItem', 'avatarEffect', 'roleAnims',
  'voice', 'quickChattavo', 'attackConfig', 'quickChat', 'VQrankConfig', 'VQscoreConfig', 'VQrankReward',
  'VQrankgame', 'VQseasonConfig', 'rankConfig', 'scoreConfig', 'actionScore', 'seasonConfig', 'privateReward',
  'publicReward', 'reasonList', 'rechargeLimit', 'redPoint', 'rewardConfig', 'shopGoods', 'shushu', 'errorTips',
  'scratch_card', 'goaltype', 'tasktype', 's_game', 'tigertips', 'facaiFreeMoney', 'shopLevel', 'partslevelup',
  'managerup', 'furniture_up', 'gachapon', 'jijinback', 'everyday', 'task', 'adConfig_simulation', 'dressWith',
  'dressList', 'npcList', 'emotionList', 'simGlobalParams', 'insystemUI', 'rubbishList', 'sgform', 'functiontype',
  'functionopen', 'brickmap', 'simRedPoint', 'svipPrivilege', 'taskList', 'activePoint', 'activeFilter', 'textInfo',
  'vipGrow', 'vipGrowTAvo', 'vipGrowUnity', 'vipPrivilege', 'vipAct', 'wechatGame', 'xxlItem', 'xxlLevel',
  'xxlModel', 'xxlRank', 'xxlRanktime', 'xxlType', 'btnEntry', 'Client_Config', 'gameRule', 'gameHuType',
  'gameInfo', 'Tips', 'province', 'gameRoomRule', 'collegelive', 'eclipsecollege', 'SharePoint', 'image', 'title',
  'ShareCoins', 'onoff', 'subscribe', 'wxGuide', 'videoConfig',
] as const;

/** Loaded tables that are the same for all packages (editions of the app). */
// biome-ignore format: names fill the lines
export const SHARED_TABLES = [
  'globalConfig', 'rewardConfig', 'shopGoods', 'itemList', 'errorCode', 'systemUI', 'redPoint', 'wxImg',
  'wxImgScene', 'helpInfo', 'reasonList', 'accountLevel', 'vipAct', 'vipGrow', 'vipPrivilege', 'BountyConfig',
  'Bountyreward', 'shushu', 'VQrankgame', 'strengthConfig', 'levelConfig', 'assistant', 'assisSwich', 'EXPUP',
  'LoveItem', 'assisEffect', 'assisAnime', 'voice', 'DressCall', 'cityList', 'buildList', 'petList', 'medal',
  'card', 'BrocadeBox', 'KeyBox', 'gameHu', 'Session', 'drawinghand', 'Jackpot', 'guide', 'flhsskill', 'flhscost',
  'godBeastRoom', 'godBeastItem', 'rechargeLimit', 'fans', 'message', 'attackConfig', 'itemeffectConfig',
  'csclearanceConfig', 'xxlModel', 'xxlType', 'xxlItem', 'xxlLevel', 'behaviorCost',
] as const;

/** Loaded tables that differ between the packages (editions of the app). */
// biome-ignore format: names fill the lines
export const PACKAGE_TABLES = [
  'suibeishop', 'eclipsecollege', 'collegelive', 'roomRule', 'gameRule', 'gameInfo', 'subscribe', 'wxGuide',
  'awardList', 'marquee', 'itemDress', 'gameList', 'taskList', 'gameRoomRule', 'onoff', 'province', 'SharePoint',
  'image', 'title', 'btnEntry', 'gameHuType', 'Client_Config', 'ShareCoins', 'Tips', 'adConfig', 'quickChattavo',
  'VQrankReward', 'VQrankConfig', 'VQscoreConfig', 'VQseasonConfig', 'achieveTask', 'achieveRank', 'CSrankConfig',
  'activePoint', 'RankrewardConfig', 'ResetConfig', 'xxlRanktime', 'xxlRank',
] as const;

/** Loaded tables that servers may leave out, because only one game reads them. */
export const OPTIONAL_TABLES: readonly string[] = ['behaviorCost'];

/**
 * Union of the literal names in the three lists; a name that is in several of them, such as
 * `itemList`, counts once. The lists need their `as const`, since without it this type would widen
 * to `string` and misspelled names would compile. No list contains all names: `wxImg`, `roomRule`
 * and `adConfig`, for example, are missing from `FIRST_TABLES`, while `explimit` is only there. A
 * name in this type therefore doesn't imply a file, because `TABLE_FILES` is built from the shared
 * and the package tables alone. `OPTIONAL_TABLES` adds nothing here; its `behaviorCost` comes from
 * `SHARED_TABLES`.
 */
export type TableName = (typeof FIRST_TABLES | typeof SHARED_TABLES | typeof PACKAGE_TABLES)[number];
