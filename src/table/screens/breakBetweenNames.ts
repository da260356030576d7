import { type Face, textWidth } from '../../engine/text/measure.ts';

/**
 * Splits names that are separated by spaces into lines with this maximum width, so that each name, such as "宝牌×4",
 * stays in one line.
 */
export function breakBetweenNames(names: string, maxWidth: number, { size, weight }: Pick<Face, 'size' | 'weight'>) {
  const [firstName = '', ...otherNames] = names.split(' ');
  const lines = [firstName];

  for (const name of otherNames) {
    const longerLine = `${lines.at(-1)} ${name}`;
    const isTooLong = textWidth(longerLine, { font: 'text', weight, size, spacing: 0 }) > maxWidth;
    if (isTooLong) lines.push(name);
    else lines[lines.length - 1] = longerLine;
  }

  return lines;
}
