// Loads the client's code, which the build adds: functions in `parts`, which define one module each. Those that load
// later than the login are in the package of the hall.
GameGlobal.parts = {};
const modules = {};
const packages = {};

/** Downloads a package and runs its script, which adds its parts. After a failure, the next call tries again. */
function loadPackage(name) {
  if (!packages[name]) {
    packages[name] = new Promise((success, fail) => {
      wx.loadSubpackage({ name, success, fail, complete() {} });
    });
    packages[name].catch(() => delete packages[name]);
  }
  return packages[name];
}

/** Returns what a part exports, or a promise of it if its package isn't there yet. */
function load(file) {
  const { parts } = GameGlobal;
  const name = file.slice(file.lastIndexOf('/') + 1);
  if (modules[name]) return modules[name].exports;
  if (!parts[name]) return loadPackage('hall').then(() => load(name));

  modules[name] = { exports: {} };
  parts[name](load, modules[name], modules[name].exports, loadPackage);
  return modules[name].exports;
}

GameGlobal.start = () => GameGlobal.firstPicture.then(() => load('game.js'));
