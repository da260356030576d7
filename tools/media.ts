import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin } from 'vite';

const FOLDERS = ['art', 'sound'];
/** The start of an address in the sources: '/art/…' or `/sound/…`. */
const ADDRESS = /(?<=['"`]\/)(?:art|sound)(?=\/)/g;

/**
 * Adds the drawings and sounds to a build. Their folders are named after their content, so that browsers can cache the
 * files for good, and the addresses in the sources are changed to match.
 */
export function media(): Plugin {
  const publishedFolders = new Map<string, string>();
  return {
    name: 'media',
    apply: 'build',
    buildStart() {
      for (const folder of FOLDERS) {
        const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
          .filter((file) => statSync(join(folder, file)).isFile())
          .sort()
          .map((file) => ({ file, source: readFileSync(join(folder, file)) }));
        const hash = createHash('sha1');
        for (const { file, source } of files) hash.update(file).update(source);
        const target = `assets/${folder}-${hash.digest('hex').slice(0, 10)}`;
        publishedFolders.set(folder, target);
        for (const { file, source } of files) this.emitFile({ type: 'asset', fileName: `${target}/${file}`, source });
      }
    },
    transform: {
      filter: { id: /\/src\/.*\.ts$/ },
      handler: (code) => code.replace(ADDRESS, (folder) => publishedFolders.get(folder)!),
    },
  };
}
