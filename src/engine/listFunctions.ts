/**
 * Functions of lists that are missing in older browsers, such as the last ones for Windows 7. Without them, tables
 * couldn't show any tiles.
 */
const listFunctions = {
  at(this: ArrayLike<unknown>, index: number) {
    return this[index < 0 ? this.length + index : index];
  },
  findLast(this: unknown[], isWanted: (value: unknown, index: number, list: unknown[]) => unknown) {
    return this[this.findLastIndex(isWanted)];
  },
  findLastIndex(this: unknown[], isWanted: (value: unknown, index: number, list: unknown[]) => unknown) {
    let index = this.length - 1;
    while (index >= 0 && !isWanted(this[index], index, this)) index--;
    return index;
  },
  toReversed(this: unknown[]) {
    return [...this].reverse();
  },
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return [...this].sort(compare);
  },
  toSpliced(this: unknown[], ...changes: Parameters<unknown[]['splice']>) {
    const copy = [...this];
    copy.splice(...changes);
    return copy;
  },
  with(this: unknown[], index: number, value: unknown) {
    const copy = [...this];
    copy.splice(index, 1, value);
    return copy;
  },
};

for (const [name, value] of Object.entries(listFunctions)) {
  if (!(name in Array.prototype)) Object.defineProperty(Array.prototype, name, { value });
}
// Strings have `at`, too.
if (!('at' in String.prototype)) Object.defineProperty(String.prototype, 'at', { value: listFunctions.at });
