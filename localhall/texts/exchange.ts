// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  help_8006: [
    '用金币、钻石或兑奖券可以在这里兑换奖品。',
    '虚拟奖品兑换后立即到账，可在背包中查看。',
    '实物奖品按您填写的收货地址寄出，请确认姓名、电话和地址无误。兑换后不能退换。',
    '每件奖品的份数和每人可兑的次数有限，以页面显示为准。',
  ],
};
