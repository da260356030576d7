import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';
import { PACKAGES } from '../../src/engine/miniGame/packageNames.ts';

/**
 * Adds the files that describe the project to the platform and its developer tools. `id` is the game's ID on the
 * platform. Without one, the tools can run the game, but not upload it.
 */
export function project(id = 'touristappid'): Plugin {
  return {
    name: 'mini-game-project',
    generateBundle() {
      const emit = (fileName: string, content: object) =>
        this.emitFile({ type: 'asset', fileName, source: JSON.stringify(content, null, 2) });

      emit('game.json', {
        deviceOrientation: 'landscape',
        // Without these modes, iPhones have no WebGL 2.
        iOSHighPerformance: true,
        'iOSHighPerformance+': true,
        openDataContext: 'friends',
        // The platform shows this text when the game first requests the player's position.
        permission: { 'scope.userFuzzyLocation': { desc: '用于在好友房中显示玩家之间的距离' } },
        subpackages: PACKAGES.map((name) => ({ name, root: `${name}/` })),
      });

      const friends = readFileSync('tools/miniGame/friends.js', 'utf8');
      this.emitFile({ type: 'asset', fileName: 'friends/index.js', source: friends });

      emit('project.config.json', {
        appid: id,
        projectname: 'game-hall',
        compileType: 'game',
        libVersion: '3.8.0',
        // The code is already compiled for the platform.
        setting: { es6: false, enhance: false, minified: false, postcss: false, urlCheck: true },
      });
    },
  };
}
