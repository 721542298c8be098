const esmPackages = [
  '(jest-)?react-native',
  '@react-native',
  'react-redux',
  '@reduxjs',
  'immer',
  'expo',
  '@expo',
  '@shopify',
  '@react-navigation',
  '@gorhom',
  '@noble',
  '@fontsource-variable',
]

/** @type {import('jest').Config} */
module.exports = {
  projects: [
    {
      displayName: 'app',
      preset: 'jest-expo/web',
      roots: ['<rootDir>/Src'],
      setupFiles: ['<rootDir>/scripts/jestSetup.js'],
      transform: { '\\.(gif|jpg|png|webp|woff2)$': '<rootDir>/scripts/jestPicture.js' },
      moduleNameMapper: { '^@/(.*)$': '<rootDir>/Src/$1' },
      transformIgnorePatterns: [`node_modules/(?!(${esmPackages.join('|')}))`],
    },
    {
      displayName: 'backend',
      testEnvironment: 'node',
      roots: ['<rootDir>/backend'],
      testMatch: ['**/*.test.ts'],
      transform: { '\\.[jt]sx?$': ['babel-jest', { caller: { name: 'metro', platform: 'web' } }] },
    },
  ],
}
