const { readFileSync } = require('node:fs');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// SQLite in the browser is a WebAssembly module.
config.resolver.assetExts.push('wasm');

// The app's settings are compiled into its code. Metro caches that code, so the cache key must contain them.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion += readFileSync(`${__dirname}/app.json`) + JSON.stringify(settings);

module.exports = config;
