const { writeMapPages } = require('./scripts/writeMapPages')

writeMapPages()

const esmPackages = [
  '(jest-)?react-native',
  '@react-native',
  'react-redux',
  '@reduxjs',
  'immer',
  'expo',
  '@expo',
  '@react-navigation',
  '@gorhom',
  '@noble',
  '@fontsource-variable',
]

/** @type {import('jest').Config} */
module.exports = {
  // Restarts larger workers: test files leak memory, and a large process takes seconds to exit.
  workerIdleMemoryLimit: '400MB',
  projects: [
    {
      displayName: 'app',
      preset: 'jest-expo/web',
      roots: ['<rootDir>/Src'],
      setupFiles: ['<rootDir>/scripts/jest/setup.js'],
      transform: { '\\.(gif|jpg|png|webp|woff2)$': '<rootDir>/scripts/jest/picture.js' },
      moduleNameMapper: { '^@/(.*)$': '<rootDir>/Src/$1' },
      transformIgnorePatterns: [`node_modules/(?!(${esmPackages.join('|')}))`],
      testPathIgnorePatterns: ['/node_modules/', '\\.android\\.test\\.'],
    },
    {
      // Tests the files that ship in the Android app, with mocks in place of native code.
      displayName: 'android',
      preset: 'jest-expo/android',
      roots: ['<rootDir>/Src'],
      testMatch: ['**/*.android.test.tsx'],
      setupFiles: ['<rootDir>/scripts/jest/phone.js'],
      setupFilesAfterEnv: ['<rootDir>/scripts/jest/phoneTests.js'],
      transform: {
        '\\.[jt]sx?$': [
          'babel-jest',
          {
            caller: { name: 'metro', bundler: 'jest', platform: 'android' },
            plugins: [require.resolve('./scripts/jest/imports')],
          },
        ],
        '\\.(gif|jpg|mp3|png|webp)$': '<rootDir>/scripts/jest/asset.js',
      },
      moduleNameMapper: {
        '^@/(.*)$': '<rootDir>/Src/$1',
        // Metro resolves this package to its sources; Jest would use its compiled files.
        '^@gorhom/bottom-sheet$': '<rootDir>/node_modules/@gorhom/bottom-sheet/src/index.ts',
      },
      transformIgnorePatterns: [`node_modules/(?!(${esmPackages.join('|')}))`],
    },
    {
      displayName: 'backend',
      testEnvironment: 'node',
      roots: ['<rootDir>/backend', '<rootDir>/scripts'],
      testMatch: ['**/*.test.ts'],
      transform: { '\\.[jt]sx?$': ['babel-jest', { caller: { name: 'metro', platform: 'web' } }] },
    },
  ],
}
