/** Replaces each placeholder "{$}" with the next text. Placeholders without a text stay. */
export function fillPlaceholders(template: string, texts: readonly string[] = []): string {
  let nextIndex = 0;
  return template.replaceAll('{$}', (placeholder) => texts[nextIndex++] ?? placeholder);
}

/**
 * Describes the time left in days, hours and minutes, with two digits each. Units that are 0 are left out, so the text
 * is empty in the last minute.
 */
export function timeLeftText(seconds: number): string {
  const days = Math.floor(seconds / 86_400);
  const hours = Math.floor(seconds / 3600) % 24;
  const minutes = Math.floor(seconds / 60) % 60;
  const format = (count: number, unit: string) => (count > 0 ? `${count}`.padStart(2, '0') + unit : '');
  return format(days, '天') + format(hours, '小时') + format(minutes, '分钟');
}
