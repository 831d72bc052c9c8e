// The phones' engine doesn't have it.
if (!Array.prototype.toSorted) {
  Object.defineProperty(Array.prototype, 'toSorted', {
    value(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
      return [...this].sort(compare);
    },
  });
}

// The order matters and the bundler hoists imports, so each step is a require of its own.
require('#/social/liveTask');
const { App } = require('#/shell/App') as typeof import('#/shell/App');
const { installCrashReports } = require('#/core/crash') as typeof import('#/core/crash');
const { registerRootComponent } = require('expo') as typeof import('expo');
(require('#/platform/scripts') as typeof import('#/platform/scripts')).partScripts();

installCrashReports();
registerRootComponent(App);
