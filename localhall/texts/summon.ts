// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  summon_rule: [
    '活动期间消耗召唤令可召唤装扮，每天可免费召唤1次，免费次数不能用于十连召唤。',
    '首次十连召唤必得一件装扮；累计召唤50次以内必得紫藤桌布。',
    '每累计召唤10次，额外获得10个装扮碎片。碎片可在兑换页兑换指定装扮，活动结束后一周内仍可兑换。',
    '重复获得永久装扮时，自动转换为金币。',
    '单次召唤概率：装扮碎片50%，道具与金币40%，装扮10%，其中紫藤桌布0.5%。',
  ],
};
