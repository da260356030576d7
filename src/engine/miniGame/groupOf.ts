/** Returns the picture with only one group of a drawing. The build has made one for each group. */
export async function groupOf(url: string): Promise<string> {
  return `art/groups/${url.slice(url.indexOf('#') + 1)}.png`;
}
