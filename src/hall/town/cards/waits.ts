/** Text for the time until a star box (a box of cards) can be opened again. */
export function resetWords(seconds: number): string {
  const minutes = Math.ceil(seconds / 60);
  return `重置倒计时：${Math.floor(minutes / 60)}小时${minutes % 60}分`;
}

/** Text for the time until the key boxes (boxes of cards) are full again. */
export function refillWords(seconds: number): string {
  const hours = Math.max(0, Math.ceil(seconds / 3600));
  return `${Math.floor(hours / 24)}天${hours % 24}小时后 重置牌盒`;
}
