// Loads the client's code, which the build adds: functions in `parts`, which define one module each. Those that load
// later than the login are in the packages of the hall and the tables.
GameGlobal.parts = {};
const modules = {};
const downloads = {};
/** How many seconds a download may make no progress until it counts as failed. */
const STALL_SECONDS = 20;

/**
 * Downloads a package and runs its script, which adds its parts. Calls `onProgress` with the downloaded share, from 0 to
 * 1. After a failure, the next call tries again.
 */
function loadPackage(name, onProgress) {
  if (!downloads[name]) {
    const listeners = [];
    downloads[name] = { listeners, loaded: download(name, listeners) };
    downloads[name].loaded.catch(() => delete downloads[name]);
  }
  if (onProgress) downloads[name].listeners.push(onProgress);
  return downloads[name].loaded;
}

function download(name, listeners) {
  let quietSeconds = 0;
  const report = (share) => {
    quietSeconds = 0;
    for (const listener of listeners) listener(share);
  };

  return new Promise((resolve, reject) => {
    // One long timer would end at once when a player returns to the game after a while.
    const timer = setInterval(() => {
      quietSeconds++;
      if (quietSeconds >= STALL_SECONDS) fail(new Error(`the download of ${name} has stalled`));
    }, 1000);
    const fail = (error) => {
      clearInterval(timer);
      // The platform may continue a download that has stalled, but nobody waits for it any more.
      listeners.length = 0;
      reject(error);
    };
    const success = () => {
      clearInterval(timer);
      report(1);
      resolve(undefined);
    };

    wx.loadSubpackage({ name, success, fail, complete() {} }).onProgressUpdate(({ progress }) =>
      report(progress / 100),
    );
  });
}

/** Returns what a part exports, or a promise of it if its package isn't there yet. */
function load(file, packageName) {
  return GameGlobal.parts[file] ? run(file) : loadLater(file, packageName);
}

async function loadLater(file, packageName) {
  // The code of the tables also needs that of the hall.
  await loadPackage('hall');
  await loadPackage(packageName);
  return run(file);
}

/** Runs a part when it is first needed, and returns what it exports. */
function run(file) {
  if (!modules[file]) {
    modules[file] = { exports: {} };
    GameGlobal.parts[file](load, modules[file], modules[file].exports, loadPackage);
  }
  return modules[file].exports;
}

GameGlobal.start = () => GameGlobal.firstPicture.then(() => load('game.js'));
