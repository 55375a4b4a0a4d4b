// The quick half of the tests, for while you work.
import { check, finish, lint, tests, types } from './checks.mjs';
import { installPackages } from './tools.mjs';

await installPackages();
await Promise.all([check('types', types), check('lint', lint), tests('unit tests', process.argv.slice(2))]);
finish();
