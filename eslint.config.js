import eslint from '@eslint/js';
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import typescript from 'typescript-eslint';

/**
 * Folders of `src/app/` as layers, from top to bottom. Files in a folder may only import from folders below
 * it in this list.
 */
const floors = [
  'pages',
  'components/alerts',
  'components/trade',
  'components/visits',
  'components/accounts',
  'components/programme',
  'components/basics',
  'services/session',
  'services/visits',
  'services/accounts',
  'services/programme',
  'services/trade',
  'services/saving',
  'services/data',
  'services/org',
  'services/screen',
  'services/utils',
  '{models,constants,device}',
];

const importsRunDown = floors.slice(1).map((floor, index) => {
  const [house] = floor.split('/');
  // Write the forbidden folders as they appear in relative imports: after "../", without the part of the path
  // that both folders have in common.
  const above = floors
    .slice(0, index + 1)
    .map((name) => name.replace(`${house}/`, '').split('/')[0]);
  const regex = `^(\\.\\./)+(${[...new Set(above)].join('|')})/`;
  const message = `This lies above ${floor}, and nothing there may need it.`;
  return {
    files: [`src/app/${floor}/**/*.ts`],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-imports': ['error', { patterns: [{ regex, message }] }] },
  };
});

const plugIns = {
  regex: '^@(capacitor|aparajita)/',
  message: 'Only the folder device/ uses plug-ins of the tablet.',
};
const httpClient = {
  name: '@angular/common/http',
  importNames: ['HttpClient'],
  message: 'It would send the access token to every address. Use NativeHttp.',
};

export default defineConfig(
  { ignores: ['dist', 'android', 'ios', '.angular'] },
  eslint.configs.recommended,
  {
    files: ['**/*.ts'],
    extends: [...typescript.configs.recommended, ...typescript.configs.stylistic],
    languageOptions: {
      parserOptions: {
        project: ['src/tsconfig.test.json', 'src/tsconfig.worker.json', 'tsconfig.node.json'],
      },
    },
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { ignoreRestSiblings: true }],
      '@typescript-eslint/no-floating-promises': 'error',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: angular.configs.tsRecommended,
    processor: angular.processInlineTemplates,
    rules: {
      // Allow component names that end in "Page" or "Modal", and outputs that start with "on", because they
      // exist already.
      '@angular-eslint/component-class-suffix': [
        'error',
        { suffixes: ['Component', 'Page', 'Modal'] },
      ],
      '@angular-eslint/no-output-on-prefix': 'off',
    },
  },
  ...importsRunDown,
  // Use the rule of typescript-eslint, because `importsRunDown` already uses ESLint's own one.
  {
    files: ['src/**/*.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        { paths: [httpClient], patterns: [plugIns] },
      ],
    },
  },
  {
    files: ['src/app/device/**/*.ts'],
    rules: { '@typescript-eslint/no-restricted-imports': ['error', { paths: [httpClient] }] },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  {
    files: ['tools/**/*.mjs', '*.js'],
    // TypeScript checks this in all other files.
    rules: { 'no-use-before-define': ['error', { functions: false, variables: false }] },
    languageOptions: {
      globals: {
        process: 'readonly',
        console: 'readonly',
        Buffer: 'readonly',
        URL: 'readonly',
        clearInterval: 'readonly',
        fetch: 'readonly',
        setInterval: 'readonly',
      },
    },
  },
  {
    // Allow the browser's functions, because some functions of the benchmark run in the browser.
    files: ['tools/bench/*.mjs'],
    languageOptions: {
      globals: {
        addEventListener: 'readonly',
        document: 'readonly',
        performance: 'readonly',
        requestAnimationFrame: 'readonly',
        setTimeout: 'readonly',
      },
    },
  },
);
