// One line an area: a function that adds its routes.
export { authRoutes } from './auth/routes.ts'
export { userRoutes } from './auth/users.ts'
export { firmRoutes } from './firm/routes.ts'
export { webPageRoutes } from './firm/webPages.ts'
export { formRoutes } from './forms/routes.ts'
export { chinaMapRoutes } from './maps/chinaMap.ts'
