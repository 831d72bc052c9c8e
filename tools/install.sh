# Installs the packages when the lock file has changed since the last time.
if ! command -v node >/dev/null; then
  echo "Node.js is missing. Install version 20.19 or newer from https://nodejs.org and run this again." >&2
  exit 1
fi
if ! node -e 'const [a, b] = process.versions.node.split(".").map(Number); process.exit(a > 20 || (a === 20 && b >= 19) ? 0 : 1)'; then
  echo "Node.js $(node --version) is too old. Install version 20.19 or newer and run this again." >&2
  exit 1
fi
stamp=node_modules/.installed
if ! cmp -s package-lock.json "$stamp"; then
  echo "Installing packages, which can take some minutes…"
  if ! npm ci --no-fund --no-audit --silent; then
    echo "The packages could not be installed. Check the network and run this again; 'npm ci' tells more." >&2
    exit 1
  fi
  cp package-lock.json "$stamp"
fi
