/*
 * Sets the lint rules for the whole project: the presets first, then the project's own choices,
 * then limits on which parts of `src` may call what. The constants at the top describe the
 * forbidden names and the replacement to use, and the blocks at the end decide by folder where
 * each applies. Tests are exempt from those folder limits.
 */
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'

/**
 * Used for two rules, because each catches one spelling: the bare `fetch(...)` is a restricted
 * global, while `window.fetch(...)` is a restricted property of `window`.
 */
const platformOnly = ['localStorage', 'sessionStorage', 'indexedDB', 'fetch', 'XMLHttpRequest', 'WebSocket']
const message = 'Go through src/platform.'

// Each job has one way (docs/architecture.md, "Which one to call"). The others are kept out of our code.
const otherFeedback = [
  {
    regex: '/pageApi$',
    importNames: ['Toast', 'Modal', 'navigateTo'],
    message: 'Use showToast, showModal or tab.',
  },
  { regex: '/common$', importNames: ['toast', 'showConfirm'], message: 'Use showToast or showModal.' },
  { regex: '/modal$', message: 'Use showToast, showModal or withLoading.' },
]
/**
 * Joined with `otherFeedback` for pages, components and composables, so code elsewhere in `src`
 * may still import these names.
 */
const rawNavigation = {
  regex: '^@/platform/pages',
  importNames: ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab', 'navigateBack', 'navigateForResult'],
  message: 'Screens navigate through tab, or $tab.',
}
/**
 * Matches any identifier called `$modal`, however it is reached. It is given to the core rule for
 * scripts and to the Vue rule for templates.
 */
const otherMembers = {
  selector: "Identifier[name='$modal']",
  message: 'Use showToast, showModal or withLoading.',
}

/**
 * Order matters, as a later block that matches a file replaces the options of the same rule
 * instead of adding to them. A file in `src/pages` matches both blocks that set
 * `no-restricted-imports`, so the last one has to repeat `otherFeedback` beside `rawNavigation`;
 * with `rawNavigation` alone, pages could import `Toast` again. `prettier` follows the presets in
 * order to turn off their formatting rules.
 */
export default defineConfig(
  { ignores: ['dist', '.cache', 'android', 'ios', 'test-results', 'playwright-report'] },
  ts.configs.strict,
  vue.configs['flat/recommended'],
  prettier,
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/block-lang': ['error', { script: { lang: 'ts' } }],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/component-name-in-template-casing': ['error', 'PascalCase', { registeredComponentsOnly: false }],
      // A page is named by its route, and optional props are typed as such.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  {
    rules: {
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-empty': 'error',
      'prefer-const': 'error',
      // How a type is merged into another module's interface.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      '@typescript-eslint/no-unused-vars': ['error', { ignoreRestSiblings: true, argsIgnorePattern: '^_' }],
    },
  },
  {
    // The only rules that need types. They read other files too, so the linter's results are not cached.
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': 'error',
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/platform/**', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...platformOnly.map((name) => ({ name, message }))],
      'no-restricted-properties': [
        'error',
        ...platformOnly.map((property) => ({ object: 'window', property, message })),
      ],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/plugins/**', '**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', { patterns: otherFeedback }],
      'no-restricted-syntax': ['error', otherMembers],
      'vue/no-restricted-syntax': ['error', otherMembers],
    },
  },
  {
    files: ['src/{pages,components,composables}/**'],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-imports': ['error', { patterns: [...otherFeedback, rawNavigation] }] },
  },
)
